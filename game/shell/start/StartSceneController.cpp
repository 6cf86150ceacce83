/*
 * Starts the game's services in a fixed order and then chooses the first real scene. BuildScene
 * makes the managers first, because the component it adds last uses them. Created runs the start
 * in one go; part way through, LoadNext shows the loading screen, whose callback starts
 * GameStarterRoutine. That routine waits a frame and then loads the map or the first level. The
 * flag isProgressElsewhere is worked out in LoadNext and read again by the routine.
 */
#include "game/shell/start/StartSceneController.h"

#include "engine/core/Clock.h"
#include "engine/files/Texts.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/lifecycle/VersionUpgrade.h"
#include "game/core/logging/LogManager.h"
#include "game/core/logging/MorvexHttpLogger.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/support/SupportHelper.h"
#include "game/shell/GameLinks.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/start/StartSteps.h"

namespace game {

namespace {

/// Killed while accounts changed: the server knows how far this player is, and hasn't told yet.
bool IsProgressElsewhere()
{
    // Who has signed out may have to log in again first.
    const bool hadAccount = ConsentHelper::Instance().IsInitialConsentAccepted();
    // A user id of 42 with sync id 0 gives true, and so does accepted consent without a user id.
    // With neither, the player counts as new, whatever the sync id.
    return (hadAccount || UserIdHelper::Instance().UserId() != 0) && FastPropertiesHelper::Instance().SyncId() == 0;
}

}  // namespace

void StartSceneController::BuildScene()
{
    MorvexSceneManager::Make();
    // Stays set until GameStarterRoutine has asked for the next scene, so the loading screen of
    // the start is shown with it.
    LoadingScreenDisplayer::Make().InstantFade = true;
    AudioManager::Make();
    Object::Create("StartScene").Add<StartSceneController>();
}

void StartSceneController::Created()
{
    LogManager::Debug(LogTags::GameStarter, "Start Scene Started @:{0}", Clock::RealTime());
    LogManager::Debug(LogTags::InitialManager, "Native tools inittied: {0}",
                      MorvexNativeTools::Instance().GetPrivateFolder());
    ConsentHelper::Instance().Init([] { ConsentHelper::Instance().SendConsentData(); });
    StartSteps::Run(StartStep::Analytics);
    // Before the first loading screen says anything.
    std::string language = UserSettings::Instance().GetLanguage();
    LogManager::Debug(LogTags::GameStarter, "Initting game with language {0}", language);
    Texts::SetLanguage(language);
    // Only begins the change of scene. The routine behind it waits for the next frame before it
    // loads anything, so the steps below still run before the scene is left.
    LoadNext();
    SupportHelper::Instance().IsHelpshiftEnabledByBackend = true;
    StartSteps::Run(StartStep::Sortings);
    MorvexHttpLogger::Install();
    StartSteps::Run(StartStep::Sales);
    StartSteps::Run(StartStep::BadWords);
    UserIdHelper::Instance().UserId();
    StartSteps::Run(StartStep::LevelHashes);
    VersionUpgrade::Instance().CheckVersionUpgrade();
    StartSteps::Run(StartStep::LiveEvents);
    StartSteps::Run(StartStep::FriendPictures);
    FocusListener::RestoreGamePlayCrash();
}

void StartSceneController::LoadNext()
{
    MorvexNativeTools::Instance().StartCloudService();
    FocusListener::Init();
    // Kept in a field before the UserIdChanged steps run, so the later choice of scene rests on
    // the state found here.
    isProgressElsewhere = IsProgressElsewhere();
    InventoryHelper::Instance().SetInitialValues();
    StartSteps::Run(StartStep::UserIdChanged);
    ConsentHelper::Instance().SendConsentData();
    LoadingScreenDisplayer::Instance().ShowLoading(
        LoadingType::Initial, [self = Ref(this)] { self->StartRoutine(self->GameStarterRoutine()); });
}

Routine StartSceneController::GameStarterRoutine()
{
    co_await NextFrame{};
    LogManager::Debug(LogTags::GameStarter, "Start Scene Loading Next Started @:{0}", Clock::RealTime());
    UserSettings& settings = UserSettings::Instance();
    // On the first play both switches are written as on; later starts leave the player's own
    // choice alone.
    if (settings.PlayCount() == 1) {
        settings.SetFxEnabled(true);
        settings.SetMusicEnabled(true);
    }
    // A player without a won level still goes to the map if progress may exist on the server. Only
    // with 0 levels won and the flag false does level 1 start directly.
    if (LevelHelper::Instance().GetHighestLevelUserWon() != 0 || isProgressElsewhere) {
        MorvexSceneManager::Load(Scenes::Map);
    } else {
        // Both links are set before the load, so the level scene finds them however soon it is
        // built.
        GameLinks::CurrentLevelNo = 1;
        GameLinks::LevelStartType = "Automatic";
        MorvexSceneManager::Load(Scenes::GamePlay);
    }
    LoadingScreenDisplayer::Instance().InstantFade = false;
}

void StartSceneController::Paused(bool paused)
{
    ConsentHelper& consent = ConsentHelper::Instance();
    // The popup is taken down when the game pauses and shown again when it resumes, but only while
    // consent is still to be asked for.
    if (!consent.ShouldShowConsentPopup()) return;
    if (paused)
        MorvexNativeTools::Instance().HideNativePopup();
    else
        consent.ShowConsentPopup();
}

}  // namespace game
