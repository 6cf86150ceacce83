#pragma once
#include <functional>

#include "game/board/level/LevelLinks.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Stands in for the coin shop: it says that the store cannot be reached, and goes on with what was asked for.
class CoinShopDialog : public DefaultDialog {
public:
    static const Template Prefab;
    /// Opens the shop, if there is one.
    static void Show(const CoinNeed& need, std::function<void(CoinShopVisit)> closed);
};

/// Puts a price in coins at the right of a button.
void AddPrice(Object& button, int coins);

}  // namespace game
