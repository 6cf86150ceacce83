#pragma once

namespace game {

/// What is stored while it lives counts as a whole or not at all, even when the game is killed in the middle of it:
///
///     Transaction purchase;
///     if (!inventory.SpendItemIfPossible(InventoryItemType::Coins, price, Sync::Soon)) return false;
///     inventory.AddItemAmount(item, count, Sync::Soon);
///     purchase.Commit();
///
/// Without `Commit` everything is taken back. One inside another can be taken back alone, and goes with the outer one.
/// Never kept across a `co_await`: others would write into it.
class Transaction {
public:
    Transaction();
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    void Commit();

private:
    static inline int depth = 0;
    bool open = true;
};

}  // namespace game
