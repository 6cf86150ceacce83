#pragma once
#include <cstdint>
#include <string>

namespace game {

/// What the player can own. The numbers are stored and known to the backend.
enum class InventoryItemType : std::int32_t {
    None = 0,
    Coins = 1,
    Hammer = 2,
    Anvil = 3,
    BoxingGlove = 4,
    Rocket = 5,
    Bomb = 6,
    DiscoBall = 7,
    Extra5Moves = 8,
    Dice = 9,
    UserType = 10,
    Stars = 11,
    Life = 12,
    /// Seconds that were granted.
    UnlimitedLife = 13,
    PiggyBank = 14,
    PaintBrush = 50,
};

/// The text with a booster's name; "Buy" and "Exp" after it are what its purchase and its use say.
std::string TermOf(InventoryItemType booster);

/// Flags of the account: the amount of `InventoryItemType::UserType`.
enum UserType : std::uint8_t {
    USER_TYPE_PAID = 1,
    USER_TYPE_NAME_CHANGED = 2,
    USER_TYPE_3 = 4,
    USER_TYPE_4 = 5,
    USER_TYPE_5 = 16,
    USER_TYPE_6 = 32,
    USER_TYPE_7 = 64,
    USER_TYPE_ALL_TRUE = 127,
};

/// How the backend hears of an amount.
enum class Sync {
    Soon,      ///< within some seconds
    WithNext,  ///< together with what is told next
    Known      ///< it has told it itself
};

}  // namespace game
