/*
 * Shows the cached coin balance less the coins still in flight: with 120 cached and 20 delayed it
 * reads 100. The text is rewritten only when that number changes.
 */
#include "game/map/hud/MapCoinsDisplay.h"

#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/core/player/InventoryHelper.h"
#include "game/playscreen/dialogs/CoinShopDialog.h"

namespace game {

void MapCoinsDisplay::Update()
{
    if (!SlowCheckTime::ShouldPass()) Refresh();
}

void MapCoinsDisplay::Refresh()
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    int shown = inventory.CachedCoin() - inventory.DelayedCoins;
    if (shown == current) return;
    current = shown;
    CoinText->text = std::to_string(shown);
}

void MapCoinsDisplay::OpenShop()
{
    CoinShopDialog::Show({});
}

}  // namespace game
