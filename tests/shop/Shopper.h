#pragma once
#include <optional>

#include "game/core/player/InventoryHelper.h"
#include "game/map/MapLinks.h"
#include "game/shop/purchases/MorvexBillingHelper.h"
#include "game/shop/purchases/PurchaseHandler.h"
#include "game/shop/store/DevelopmentStore.h"
#include "tests/Player.h"

namespace tests {

/// A player without coins, and a store that gets its answers from the test.
class Shopper : public Player {
protected:
    /// A screen that sells something.
    struct Buyer : engine::Component {
        std::optional<game::PurchaseEnd> end;
        engine::Routine Buy(std::string productId, game::CoinTable table)
        {
            end = co_await game::MorvexBillingHelper::Instance().StartPurchase(productId, table);
        }
    };

    Shopper()
    {
        StartWith([this] {
            game::PurchaseHandler::MakeStore = [] { return std::make_unique<game::DevelopmentStore>(); };
            game::DevelopmentStore::ask = [this](const game::BillingProduct&, auto answered) {
                auto choice = game::StoreSheet::Answer::Bought;
                if (answer) answer(choice);
                answered(choice);
                if (choice == game::StoreSheet::Answer::Bought) ++paid;
            };
        });
    }

    /// Starts the program anew, and waits until the store has told all it had to tell.
    static void Open()
    {
        Restart();
        game::PurchaseHandler::Instance().Start();
        Seconds(2);
    }
    static std::string Coins(int number) { return "com.klonkadoo.dazzrow." + std::to_string(number); }
    static std::string Bundle(int number) { return "com.klonkadoo.dazzrow.bundle" + std::to_string(number); }

    static Buyer& Start(const std::string& productId, game::CoinTable table = game::CoinTable::BundleCoins)
    {
        auto& buyer = Make<Buyer>();
        buyer.StartRoutine(buyer.Buy(productId, table));
        return buyer;
    }
    static game::PurchaseEnd Buy(const std::string& productId, game::CoinTable table = game::CoinTable::BundleCoins)
    {
        Buyer& buyer = Start(productId, table);
        EXPECT_TRUE(RunUntil([&] { return buyer.end.has_value(); }));
        return *buyer.end;
    }
    static int Amount(game::InventoryItemType item) { return game::InventoryHelper::Instance().GetItemAmount(item); }

    /// What the player does in the store; buys when there is none.
    std::function<void(game::StoreSheet::Answer& choice)> answer;
    int paid = 0;
};

}  // namespace tests
