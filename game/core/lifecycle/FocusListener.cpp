#include "game/core/lifecycle/FocusListener.h"

#include <optional>

#include "engine/core/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneManager.h"
#include "game/core/Service.h"
#include "game/core/database/DatabaseManager.h"
#include "game/core/device/Notifications.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Analytics.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/outward/CrashReporter.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/support/SupportHelper.h"

namespace game {

namespace {

Ref<FocusListener> instance;
/// The scene whose level is not decided yet.
PerStart<std::optional<std::string>> levelScene;

struct PlayClock : Service<PlayClock> {
    /// What the real time since the program's start is counted from.
    double offset = Preferences::GetFloat(PlayerPrefsKeys::REAL_TIME_SINCE_MARK);
};

/// Turning the clock back must not give the time back that unlimited lives have run.
void StorePlayClock()
{
    Preferences::Set(PlayerPrefsKeys::REAL_TIME_SINCE_MARK, FocusListener::RealtimeSinceMark());
}

void StoreCrashFlag(bool on)
{
    if (on == Preferences::Has(PlayerPrefsKeys::GAME_PLAY_CRASH)) return;
    if (on)
        Preferences::Set(PlayerPrefsKeys::GAME_PLAY_CRASH, 1);
    else
        Preferences::Delete(PlayerPrefsKeys::GAME_PLAY_CRASH);
    Preferences::Save();
}

}  // namespace

void FocusListener::Init()
{
    if (instance) instance->GetObject().Destroy();
    Object& object = Object::Create("FocusListener");
    instance = object.Add<FocusListener>();
    object.KeepAcrossScenes();
}

bool FocusListener::IsJustBack()
{
    return Clock::Time() - double(LastTimeFocused) < 4;
}

float FocusListener::RealtimeSinceMark()
{
    return float(PlayClock::Instance().offset + Clock::RealTime());
}

void FocusListener::MarkTime()
{
    PlayClock::Instance().offset = -Clock::RealTime();
    // Stored at once: an hour that was bought must count in full even when the game is killed.
    Preferences::Set(PlayerPrefsKeys::REAL_TIME_SINCE_MARK, 0.f);
}

void FocusListener::SetGamePlayCrash()
{
    levelScene = SceneManager::Current();
    StoreCrashFlag(true);
}

void FocusListener::ResetGamePlayCrash()
{
    levelScene.reset();
    LifeStatusHelper::Instance().SettleLife();
    StoreCrashFlag(false);
}

void FocusListener::RestoreGamePlayCrash()
{
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    if (Preferences::GetInt(PlayerPrefsKeys::GAME_PLAY_CRASH) != 1) return lives.SettleLife();
    LogManager::Debug(LogTags::FocusListener, "One life and crown will be restored because of game play crash.");
    // The game may have died just before the level took its life, or just after it gave it back.
    if (lives.IsLifeAtStake()) lives.IncreaseLife(Sync::Soon);
    GamePlayCrashed();
    StoreCrashFlag(false);
    CrashReporter::ReportEvent("GamePlayCrash");
}

void FocusListener::Update()
{
    if (levelScene && *levelScene != SceneManager::Current()) ResetGamePlayCrash();
    DatabaseManager::Instance().CatchUp();
    if (Clock::RealTime() < nextStore) return;
    nextStore = Clock::RealTime() + 60;
    StorePlayClock();
}

void FocusListener::Paused(bool paused)
{
    LogManager::Debug(LogTags::FocusListener, "Game paused: {0}", paused);
    ++FocusCounter;
    if (paused) {
        LifeStatusHelper::Instance().SaveBeforeFocus();
        Notifications::Prepare();
        DatabaseManager::Instance().Close();
        StorePlayClock();
        StoreCrashFlag(false);
        Preferences::Save();
    } else {
        LastTimeFocused = float(Clock::Time());
        if (levelScene) StoreCrashFlag(true);
        // A sync must not come between a payment and its goods.
        if (!InventoryHelper::IsDeltaInventoryRecent() && !PurchaseLink::isPaying() && BackendLink::cameBack)
            BackendLink::cameBack();
    }
}

void FocusListener::Quit()
{
    LifeStatusHelper::Instance().SaveBeforeFocus();
    Notifications::Prepare();
    ResetGamePlayCrash();
    StorePlayClock();
    Preferences::Save();
    if (Analytics::stop) Analytics::stop();
    DatabaseManager::Instance().Close();
    SupportHelper::Instance().QuitHelpshift();
    LogManager::Quit();
}

}  // namespace game
