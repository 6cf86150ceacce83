/*
 * Waits for a calm moment on the map to tell of late goods. The flag in MapLinks is shared with
 * PurchaseSuccessDialog, whose Init clears it, so the news is told in one place only.
 */
#include "game/shop/purchases/DeliveryNews.h"

#include "game/core/tasks/Task.h"
#include "game/map/MapLinks.h"
#include "game/map/MapManager.h"
#include "game/map/NewMapAnimationController.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"

namespace game {

namespace {

bool IsMapQuiet()
{
    const auto* map = MapManager::InstanceOrNull();
    // Without a map or its controller steps is null and the answer is no, so a waiting routine
    // just goes on waiting.
    const auto* steps = map ? map->CurrentNewMapAnimationController.Get() : nullptr;
    const auto* loading = LoadingScreenDisplayer::InstanceOrNull();
    return steps && !steps->ShouldWaitForMapManager && !steps->AnimationFlowInProgress() &&
           !(loading && loading->IsLoadingBeingDiplayed()) && !DialogManager::Instance().AreThereActiveDialogs();
}

}  // namespace

void DeliveryNews::Tell()
{
    if (MapManager::InstanceOrNull()) Task{TellOnMap()};
}

Routine DeliveryNews::TellOnMap()
{
    co_await Until{IsMapQuiet};
    co_await NextFrame{};  // by then a shop that waited for them has told
    // Checked after the wait because the flag may have been cleared meanwhile, by a thanks dialog
    // or by an earlier call of Tell.
    if (!MapLinks::RetryAppliedWithoutAnyAction) co_return;
    MapLinks::RetryAppliedWithoutAnyAction.Clear();
    DialogManager::Instance().ShowDialog(DialogLibrary::PurchaseRetryCompletedDialog);
}

}  // namespace game
