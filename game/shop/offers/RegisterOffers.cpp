/*
 * Connects the shop's prefabs and its opening function to the dialog library, the map pages and
 * the level links, so those can open it without knowing its classes.
 */
#include "game/shop/offers/RegisterOffers.h"

#include "game/board/level/LevelLinks.h"
#include "game/map/pages/MapPages.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shop/catalogue/ShopVisit.h"
#include "game/shop/offers/BundleShopDialog.h"
#include "game/shop/offers/BundleShopPage.h"
#include "game/shop/offers/PurchaseSuccessDialog.h"

namespace game {

namespace {

void OpenShop(const CoinNeed& need, std::function<void(CoinShopVisit)> closed)
{
    // Set before ShowDialog, so that it is already in place for a dialog that reads it while being
    // created, as BuyCoinsDialog does.
    ShopVisit::TriggerReason = need.Reason;
    auto* shop = DialogManager::Instance().ShowDialog<BundleShopDialog>(*DialogLibrary::BuyCoinsBundleDialog);
    // The caller still gets its answer when no dialog could be shown.
    if (!shop) return closed(CoinShopVisit::BoughtNothing);
    shop->DoNotDisplayUnder(need.Missing);
    // A bundle outranks coins: if one was bought, the other result isn't looked at.
    shop->AfterCloseDo([closed = std::move(closed)](InventoryItemType bought, bool bundle) {
        if (bundle)
            closed(CoinShopVisit::BoughtBundle);
        else
            closed(bought == InventoryItemType::Coins ? CoinShopVisit::BoughtCoins : CoinShopVisit::BoughtNothing);
    });
}

}  // namespace

void RegisterOffers()
{
    DialogLibrary::BuyCoinsBundleDialog = &BundleShopDialog::Prefab;
    DialogLibrary::PurchaseSuccessDialog = &PurchaseSuccessDialog::Prefab;
    MapPages::Set(MapPage::Shop, BundleShopPage::Prefab);
    LevelLinks::OpenCoinShop = OpenShop;
}

}  // namespace game
