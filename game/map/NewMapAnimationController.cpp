/*
 * Plays the steps of the map in one coroutine at a time. Both ways to start give up while a flow
 * runs or the map isn't shown yet. Run then blocks taps, chooses the flow, shows its steps and
 * clears up before it reports the end, while Update switches the clock between normal and quick.
 */
#include "game/map/NewMapAnimationController.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/input/Input.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/map/MapManager.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

void NewMapAnimationController::StartAnimationFlow()
{
    if (!inProgress && !ShouldWaitForMapManager) StartRoutine(Run(false));
}

void NewMapAnimationController::StartAnimationFlowOnFocusIn()
{
    if (inProgress || ShouldWaitForMapManager) return;
    // A dialog that can block the flow gets a mark instead, so that the animations can follow when
    // it closes.
    Dialog* open = DialogManager::Instance().GetActiveDialog();
    if (open && open->CanBlockFocusAnimations())
        open->ShoudlPlayMapAnimationsOnClose = true;
    else
        StartRoutine(Run(true));
}

/// A tap makes what only has to be watched pass quickly; a dialog is read in peace.
void NewMapAnimationController::Update()
{
    if (!inProgress) return;
    const Touch* touch = Input::GetTouch();
    if (DialogManager::Instance().AreThereActiveDialogs() || MapTutorial::IsShown())
        Hurry(false);
    else if (touch && touch->phase == Touch::Phase::Began)
        Hurry(true);
}

void NewMapAnimationController::Hurry(bool on)
{
    constexpr float Speed = 4;
    Clock::SetTimeScale(on ? Speed : 1);
}

MapFlow NewMapAnimationController::ChooseFlow(bool focusedIn)
{
    if (LifeHackHelper::IsHacked()) return MapFlow::LivesClock;
    if (focusedIn) return MapFlow::FocusIn;
    // The first flow to get here uses the flag up, even if a level was played and AfterLevel is
    // chosen; the earlier returns leave it set.
    bool isFirstTime = std::exchange<bool>(MapManager::IsFirstTime, false);
    return isFirstTime && !LevelBuilder::UserPlayedALevel ? MapFlow::FirstEntry : MapFlow::AfterLevel;
}

Routine NewMapAnimationController::Run(bool focusedIn)
{
    inProgress = true;
    auto block = MapManager::Instance().BlockTaps();
    if (!focusedIn) co_await Seconds{0.5};
    co_await Show(MapSteps::Of(ChooseFlow(focusedIn)));
    inProgress = false;
    Hurry(false);
    LevelBuilder::LastLevel.Reset();
    // Taps are released before the callback, which can also start a new flow because inProgress is
    // already false.
    block = {};
    if (OnAnimationCompleted) OnAnimationCompleted();
}

Routine NewMapAnimationController::Show(std::vector<MapAnimation*> steps)
{
    auto willShow = [](MapAnimation* step) {
        bool will = false;
        Guarded("map step", [&] { will = step->WillProcess(); });
        return will;
    };
    // This is the place after the last step that wants to show something. If that is step 2 of
    // steps 0 to 3, it points at 3: steps 0 and 1 are told that more follows, 2 and 3 are not. If
    // none wants to, all get false.
    auto lastToShow = std::find_if(steps.rbegin(), steps.rend(), willShow).base();
    bool status = true;
    for (auto step = steps.begin(); step != steps.end(); ++step) {
        try {
            // A step that throws leaves status as it was, and the next one still runs.
            status = co_await (*step)->Process(status, step + 1 < lastToShow);
        } catch (const std::exception& error) {
            LogManager::Error(LogTags::MapAnimationController, "Map Animation Exception : {0}", error);
        }
    }
}

}  // namespace game
