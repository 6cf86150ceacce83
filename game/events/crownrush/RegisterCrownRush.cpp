/*
 * Connects crown rush to the level, the map and crash recovery. RegisterCrownRush hands over
 * listeners, callbacks, the icon and the map step, and these ask Running for the live event at the
 * time of each call, as it may be null. News goes from the manager's popup flag through
 * CrownRushAnimation to the info dialog, which clears the flag.
 */
#include "game/board/level/LevelLinks.h"
#include "game/board/level/LevelListener.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/events/RegisterEvents.h"
#include "game/events/crownrush/CrownRushDisplay.h"
#include "game/events/crownrush/CrownRushEventManager.h"
#include "game/events/crownrush/CrownRushInfoDialog.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/map/MapLinks.h"
#include "game/map/MapManager.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/steps/MapSteps.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

CrownRushEventManager* Running()
{
    return LiveEvent<CrownRushEventManager>();
}

struct CrownRushLevels : ILevelListener {
    void LevelStarting() override
    {
        if (auto* rush = Running()) rush->LevelStarted();
    }
    void LevelWon(const LevelResult&) override
    {
        if (auto* rush = Running()) rush->LevelWin();
    }
    void LevelLost(const Level&) override
    {
        if (auto* rush = Running()) rush->LevelLost();
    }
};

/// Tells of a new event and of new crowns.
struct CrownRushAnimation : MapAnimation {
    bool WillProcess() override { return Running() && Running()->ShouldShowInfoPopupAutomatically; }
    RoutineFor<bool> Process(bool, bool) override
    {
        if (!WillProcess()) co_return false;
        // The icon is brought up to date before the dialog covers the map. The step finishes when
        // the dialog is closed.
        if (auto* icon = MapManager::Instance().NewMapContent->Icons->Find<CrownRushDisplay>()) icon->Prepare();
        co_return co_await UntilClosed(DialogManager::Instance().ShowDialog(CrownRushInfoDialog::Prefab));
    }
};

}  // namespace

void RegisterCrownRush()
{
    // Static, so that both objects live on after this function has returned.
    static CrownRushLevels levels;
    static CrownRushAnimation step;
    GeneralEventManager::Add<CrownRushEventManager>();
    LevelListeners.Add(levels);
    FocusListener::GamePlayCrashed.Listen(CrownRushEventManager::RestoreCrownStage);
    // During a level this still gives the stage from before it, although the stored record already
    // says 0.
    LevelLinks::CrownStage = [] { return Running() ? Running()->CrownStage : 0; };
    LevelLinks::EventSpecials = [] { return Running() ? Running()->SpecialItems() : std::vector<ItemType>(); };
    // An empty result means that no event is running, unlike a running one with zero crowns.
    MapLinks::CrownRush = []() -> std::optional<MapLinks::Crowns> {
        if (auto* rush = Running()) return MapLinks::Crowns{rush->CrownStage, rush->PreviousCrownStage};
        return {};
    };
    MapIcons::Add({.Icon = &CrownRushDisplay::Prefab, .Side = MapSide::Left, .Order = 0});
    MapSteps::Set(MapStep::CrownRush, step);
}

}  // namespace game
