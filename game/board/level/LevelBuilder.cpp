/*
 * Runs the level scene from its first frame to a retry. StartUp reads the level's data into
 * levelData, has Begin set the scene up through LevelSetup, and two frames later lets the waiting
 * scene switch finish. RetryLevel goes back to Begin alone, so the data read once serves every
 * further attempt. A failure in either step ends in LeaveForMap, where IsLevelDataLoaded tells a
 * first start, which still has a scene switch to redirect, from a retry, which has none.
 */
#include "game/board/level/LevelBuilder.h"

#include <array>

#include "engine/core/Guarded.h"
#include "engine/core/Random.h"
#include "engine/files/Texts.h"
#include "engine/resources/Resources.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/building/LevelSetup.h"
#include "game/board/falls/FallManager.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/tasks/Task.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/messages/GenericMessageDialog.h"
#include "game/shell/pools/ObjectPool.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

// Runs with the lifetime of the app, since it begins in the level scene and has to outlast it. The
// wait needs both conditions: the map must be the current scene and no loading may be under way.
Routine TellOnMap(std::string reason)
{
    co_await Until{
        [] { return !MorvexSceneManager::IsInLoading() && MorvexSceneManager::CurrentScene() == Scenes::Map; }};
    auto* dialog = DialogManager::Instance().ShowDialog<GenericMessageDialog>(GenericMessageDialog::Prefab,
                                                                              {.showAfterActiveIsClosed = true});
    if (!dialog) co_return;
    dialog->Title->text = Texts::Get("LevelNotOpened");
    dialog->Message->text = Texts::Get(reason);
}

}  // namespace

LevelBuilder::LevelBuilder() = default;
LevelBuilder::~LevelBuilder() = default;

// Null in two cases: there is no builder, as outside the level scene, or the builder has no level
// yet. Callers have to test it.
Level* LevelBuilder::ActiveLevel()
{
    LevelBuilder* builder = InstanceOrNull();
    return builder ? builder->CurrentLevel.get() : nullptr;
}

void LevelBuilder::Reset()
{
    CurrentLevelNo = LevelHelper::Instance().GetHighestLevelUserWon();
    LastLevel = {};
}

void LevelBuilder::Created()
{
    UserPlayedALevel = true;
    IsLevelDataLoaded = false;
    InventoryHelper::Instance().DelayedCoins = 0;
    setup = std::make_unique<LevelSetup>(*this);
}

void LevelBuilder::FirstFrame()
{
    if (!LevelLoader::Given && CurrentLevelNo == 0) return;  // waits to be told what to play
    // A hacked life count leads to the map before any level data is read.
    if (LifeHackHelper::IsHacked())
        LeaveForMap();
    else
        StartRoutine(StartUp());
}

// Relies on StartUp keeping IsLevelDataLoaded false until the level stands.
void LevelBuilder::LeaveForMap(const std::string& reason)
{
    GameLinks::LevelFailedToLoad = true;                           // the switch that brought us here goes on to the map
    if (IsLevelDataLoaded) MorvexSceneManager::Load(Scenes::Map);  // a retry: there is no switch
    if (!reason.empty()) Task(TellOnMap(reason), true, LifeTime::App);
}

// Shared by the first start and by retries. A life is given back only if DidUseLife says that one
// was taken, and before the player is sent to the map.
bool LevelBuilder::Begin()
{
    if (Guarded("start of a level", [this] { setup->SceneReloadedSetups(); })) return true;
    if (DidUseLife) Guarded("giving back a life", [] { LifeStatusHelper::Instance().IncreaseLife(Sync::WithNext); });
    LeaveForMap("LevelCannotStart");
    return false;
}

Routine LevelBuilder::StartUp()
{
    // Cleared again here because PlayGivenLevel runs this routine repeatedly in one scene.
    IsLevelDataLoaded = false;
    isTrial = LevelLoader::Given.has_value();
    // Read and checked whole before a life is taken.
    auto data = LevelLoader::Load(CurrentLevelNo);
    if (!data) {
        LeaveForMap("LevelCannotBeRead");
        co_return;
    }
    levelData = std::move(*data);
    if (!Begin()) co_return;
    co_await NextFrame{};
    co_await NextFrame{};
    IsLevelDataLoaded = true;
    Resources::UnloadUnused();
    // Set last: the scene switch waits for this flag, so the level comes into view only after the
    // board has had its two frames and unused resources are gone.
    BackgroundAssetsLoaded = true;
}

void LevelBuilder::Destroyed()
{
    // The board's objects go with the scene; what they hold must not outlive their level.
    ItemResourcesManager::UnloadAll();
    AudioManager::StopSong();
}

void LevelBuilder::RetryLevel()
{
    // A second tap while the old board settles must not queue another Begin.
    if (retry.IsRunning()) return;
    LevelStartType = LevelStart_TryAgain;
    // A board at rest is replaced at once, without a loading screen.
    if (!FallManager::AreThereFallingItems() && !FallManager::AreFallsBlocked())
        Begin();
    else
        retry = StartRoutine(WaitForActiveAnimations());
}

Routine LevelBuilder::WaitForActiveAnimations()
{
    static constexpr std::array Screens{LoadingType::Bomb,       LoadingType::Discoball,  LoadingType::Rocket,
                                        LoadingType::DoubleBomb, LoadingType::RocketBomb, LoadingType::RandomRocket};
    // The index needs an upper bound that is left out: six screens give 0 to 5.
    MorvexSceneManager::ShowLoading(Screens[Random::Range(0, int(Screens.size()))]);
    AudioManager::SetFxEnabled(false);
    AudioManager::ForceStopAll();
    // The loop waits before it tests, so the loading screen stays for at least 0.1 seconds.
    do
        co_await Seconds{0.1};
    while (FallManager::AreThereFallingItems() || FallManager::AreFallsBlocked());
    MorvexSceneManager::HideLoading();
    Begin();
    // Goes back to the player's own setting and not simply to on. It runs whether or not Begin
    // succeeded.
    AudioManager::SetFxEnabled(UserSettings::Instance().IsFxEnabled());
}

LevelScreen& LevelBuilder::Screen()
{
    // Made on first use, so a screen given to SetScreen earlier is kept and the silent default is
    // not added.
    if (!screen) screen = GetObject().Add<LevelScreen>();
    return *screen;
}

}  // namespace game
