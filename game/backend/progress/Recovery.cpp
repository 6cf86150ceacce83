/*
 * Puts the running game in line with what the server holds, by loading the map anew or by starting
 * over. The public methods only start routines or send a sync; the routines wait until no loading
 * is under way before they load a scene, so that one load doesn't cut into another. After each
 * wait the state is looked at again, as the player may have moved on.
 */
#include "game/backend/progress/Recovery.h"

#include "engine/core/Clock.h"
#include "engine/scene/SceneManager.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/PerStart.h"
#include "game/core/device/Traceroute.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/ResetManager.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/tasks/Task.h"
#include "game/core/tasks/TaskManager.h"
#include "game/shell/GameLinks.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

bool IsScreenBusy()
{
    auto* loading = LoadingScreenDisplayer::InstanceOrNull();
    // The displayer may not exist, which counts as no loading screen.
    return MorvexSceneManager::IsInLoading() || (loading && loading->IsLoadingBeingDiplayed());
}

bool IsPlayerThere()
{
    Scenes scene = MorvexSceneManager::CurrentScene();
    return (scene == Scenes::Map || scene == Scenes::GamePlay) && !IsScreenBusy() && GameLinks::IsMapReady();
}

}  // namespace

void Recovery::SyncFull()
{
    BackendCaller::Instance().Send(Batch(SyncFullCommand(), ReloadMapIfNeeded));
}

void Recovery::ReloadMapIfNeeded(const FullSync& sync)
{
    // When the client's progress was chosen, the open map shows the right one already. A device
    // that still counts as hacked gets its map reloaded in any case.
    if ((sync.Succeeded && !sync.ClientChosen) || LifeHackHelper::IsHacked())
        Task(WaitAndReloadMap(), true, LifeTime::Scene);
    else
        LogManager::Debug(LogTags::BackendRequestHandler, "This device's progress has been chosen by server.");
}

void Recovery::FetchPlayer()
{
    // Lives as long as the app, not the scene: it has to go on after a change of scene to notice
    // that a new map has come up.
    Task(WaitAndFetchPlayer(), true, LifeTime::App);
}

Routine Recovery::WaitAndReloadMap()
{
    co_await Until{IsPlayerThere};
    co_await NextFrame{};
    // In a level nothing is loaded, or the player would be thrown out of it.
    if (MorvexSceneManager::CurrentScene() == Scenes::Map) MorvexSceneManager::Load(Scenes::Map, "Refreshing");
}

Routine Recovery::WaitAndFetchPlayer()
{
    // A map that is built from now on shows it already.
    auto isMapNew = [before = Ref(TaskManager::Host(LifeTime::Scene))] {
        // An empty `before` means that the scene of the call is gone, so a map that is current now
        // was built later.
        return !before && SceneManager::Current() == MorvexSceneManager::GetSceneName(Scenes::Map);
    };
    co_await NextFrame{};
    co_await Until{[=] { return isMapNew() || IsPlayerThere(); }};
    // The wait ends for either reason; a new map needs no second load.
    if (isMapNew()) co_return;
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    // On a new device the level was begun, and its life taken, before the server said who plays.
    const bool isHisLevel = MorvexSceneManager::CurrentScene() == Scenes::GamePlay &&
                            LevelBuilder::GameplayUserId == UserIdHelper::Instance().UserId();
    // Loading the map breaks the level off, so a life still at stake in it is given back.
    if (isHisLevel && lives.IsLifeAtStake()) lives.IncreaseLife(Sync::Soon);
    MorvexSceneManager::Load(Scenes::Map, "Refreshing");
}

void Recovery::Wipe()
{
    static PerStart<Run> wiping;
    // Further calls while a wipe waits change nothing.
    if (!wiping.IsRunning()) wiping = RoutineRunner::Instance().Start(WaitAndWipe(), nullptr);
}

Routine Recovery::WaitAndWipe()
{
    co_await Until{[] { return !IsScreenBusy(); }};
    co_await NextFrame{};
    // The order counts: lives refilled before the wipe would be wiped as well.
    ResetManager::WipeAll();
    LifeStatusHelper::Instance().Refill();
    SceneManager::Load("InitialScene");
}

void Recovery::StartTraceroute()
{
    // Static, so that the trace outlasts this call.
    static PerStart<Traceroute> trace;
    trace.Start(NetworkHelper::HostOf(NetworkHelper::ServerAddress()));
}

}  // namespace game
