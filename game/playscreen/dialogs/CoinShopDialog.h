#pragma once
#include <functional>

#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Where coins will be sold. The store cannot be reached yet: it says so, and goes on with what was asked for.
class CoinShopDialog : public DefaultDialog {
public:
    static const Template Prefab;
    static void Show(std::function<void()> closed);
};

/// Puts a price in coins at the right of a button.
void AddPrice(Object& button, int coins);

}  // namespace game
