#include "game/map/NewMapAnimationController.h"

#include "game/board/level/LevelBuilder.h"
#include "game/map/MapManager.h"
#include "game/map/page/LevelButton.h"
#include "game/map/page/NewMapPage.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

void NewMapAnimationController::StartAnimationFlow()
{
    if (inProgress || ShouldWaitForMapManager) return;
    inProgress = true;
    MapManager::Instance().EnableTaps(false);
    StartRoutine(Flow());
}

void NewMapAnimationController::StartAnimationFlowOnFocusIn()
{
    if (inProgress || ShouldWaitForMapManager) return;
    Dialog* open = DialogManager::Instance().GetActiveDialog();
    if (open && open->CanBlockFocusAnimations())
        open->ShoudlPlayMapAnimationsOnClose = true;
    else
        StartAnimationFlow();
}

Routine NewMapAnimationController::Flow()
{
    MapManager& map = MapManager::Instance();
    if (std::exchange(map.EpisodeUnlocked, false)) map.NewMapContent->LoadMapAsset(map.CurrentEpisodeNo);
    map.NewMapContent->CurrentLevelButton().UpdateLevelButton(true);
    LevelBuilder::LastLevel.Reset();
    co_await NextFrame{};
    inProgress = false;
    MapManager::Instance().EnableTaps(true);
    if (OnAnimationCompleted) OnAnimationCompleted();
}

}  // namespace game
