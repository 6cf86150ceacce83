/*
 * Runs a store purchase behind the loading screen and returns how it ended, showing a dialog if
 * there is no connection or nothing was granted.
 */
#include "game/shop/offers/StoreVisit.h"

#include "game/backend/calls/NetworkHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"

namespace game {

namespace {

/// Until the screen can be seen and touched again.
Routine HideLoading()
{
    LoadingScreenDisplayer* loading = LoadingScreenDisplayer::InstanceOrNull();
    if (!loading) co_return;
    loading->StartFadeOut();
    // The Ref also ends the wait if the loading screen is destroyed before its fade is over.
    co_await Until{[loading = Ref(loading)] { return !loading || !loading->IsLoadingBeingDiplayed(); }};
}

}  // namespace

RoutineFor<PurchaseEnd> VisitStore(std::string productId, CoinTable table)
{
    if (!NetworkHelper::IsThereConnection()) {
        DialogManager::Instance().ShowDialog(DialogLibrary::NoConnectionDialog);
        co_return PurchaseEnd{};
    }
    if (auto* loading = LoadingScreenDisplayer::InstanceOrNull()) loading->ShowLoading(LoadingType::Loading);
    PurchaseEnd end = co_await MorvexBillingHelper::Instance().StartPurchase(productId, table);
    // The failure dialog waits for the fade, so it doesn't open beneath the loading screen.
    co_await HideLoading();
    if (end.result != PurchaseEnd::Result::Granted)
        DialogManager::Instance().ShowDialog(DialogLibrary::PurchaseFailedDialog);
    co_return end;
}

}  // namespace game
