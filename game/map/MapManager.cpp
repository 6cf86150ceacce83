/*
 * Runs the map scene from its creation until the player can use it. Created works out the current
 * level and episode, and FirstFrame needs both. It shows the content, then either celebrates a
 * newly installed episode or loads the land at once. Both ways lead to TellWhatHappened, which
 * waits until the map is ready and starts the animation flow. When that flow completes, the map
 * listeners are told. The remaining methods answer taps, show messages and switch the land for the
 * league.
 */
#include "game/map/MapManager.h"

#include "engine/files/Preferences.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/lifecycle/VersionUpgrade.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/Stored.h"
#include "game/map/MapLinks.h"
#include "game/map/MapListener.h"
#include "game/map/NewMapAnimationController.h"
#include "game/map/hud/FadingAndFloatingText.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/page/Scenery.h"
#include "game/map/pages/SwipeManager.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/images/PicturesAtHand.h"
#include "game/shell/levelloader/LevelLoaderController.h"
#include "game/shell/pools/ObjectPool.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr Vec3 UsualMessagePlace{0, -2.8f, 0};
/// The champions league's, in place of an episode.
constexpr int LeaguePicture = 0;

StoredOnce<bool> hasEnteredMap{OnceDataHelper::KeyUserEnteredMap};

}  // namespace

int MapManager::LandOf(int level)
{
    return LevelLinks::IsInChampionsLeague() ? LeaguePicture : GetMapIdForLevel(level);
}

void MapManager::StartReading()
{
    const int won = LevelHelper::Instance().GetHighestLevelUserWon();
    if (won == 0) return;  // the game starts in the first level
    // won + 1 is the level that Created makes current, so both work out the same episode.
    Scenery::IsReady(LevelLinks::IsLeagueOn() ? LeaguePicture : GetMapIdForLevel(won + 1));
}

std::string MapManager::GetBackgroundImagePathForLevel(int level)
{
    return Episodes::BoardBackground(LandOf(level));
}

void MapManager::EnlivenBackground(Object& sky, int level)
{
    Scenery::AddBehindBoard(sky, LandOf(level));
}

void MapManager::Created()
{
    // The two flags are asked before EndLevelTest ends the test that they belong to.
    if (LevelLoaderController::IsOnlineLevel || LevelLoaderController::IsOfflineLevel) LevelBuilder::CurrentLevelNo = 0;
    LevelLoaderController::EndLevelTest();
    VersionUpgrade::Instance().IsNewInstall = false;
    // CurrentLevelNo and CurrentEpisodeNo are set further down, so a listener cannot rely on them
    // in MapEntered.
    MapListeners::All.Tell(&IMapListener::MapEntered);
    NewMapContent->GetObject().SetActive(false);
    // Taken before the animation flow starts and used after it ends, when OnMapAnimationsCompleted
    // chooses how to tell the listeners.
    starsCollected = MapLinks::StarCollectCount() > 0;
    CurrentLevelNo = LevelHelper::Instance().GetHighestLevelUserWon() + 1;
    CurrentEpisodeNo = GetMapIdForLevel(CurrentLevelNo);
    ErrorMessage->GetObject().SetActive(false);
}

void MapManager::FirstFrame()
{
    if (DialogLibrary::PrelevelDialog) ObjectPool::CreatePool(*DialogLibrary::PrelevelDialog, 1);
    StartRoutine(StartMusic());
    StartRoutine(ReadPrelevelPictures());
    hasEnteredMap = true;

    NewMapContent->GetObject().SetActive(true);
    NewMapContent->Prepare(CurrentLevelNo);
    // In this case CelebrateInstalledEpisode loads a land and runs TellWhatHappened itself. Going
    // on here would load a second land and start the animation flow twice.
    if (ShouldDisplayNewEpisodeInstalled()) return;
    LoadMapAsset();
    StartRoutine(TellWhatHappened());
}

Routine MapManager::StartMusic()
{
    co_await Until{[] { return !MorvexSceneManager::IsInLoading(); }};
    AudioManager::PlaySong();
}

Routine MapManager::ReadPrelevelPictures()
{
    co_await Until{[] { return !MorvexSceneManager::IsInLoading(); }};
    co_await Seconds{1};  // what the map itself shows comes first
    if (!DialogLibrary::PrelevelDialog) co_return;
    const int leagueLevel = PlayerLink::championsLeague().Level;
    Object& unseen = DialogLibrary::PrelevelDialog->Instantiate(&GetObject(), {}, false);
    // A league level above 0 goes first: with 12 the goals of level 12 are shown, with 0 those of
    // CurrentLevelNo.
    unseen.Get<PrelevelDialog>()->Goals->Show(LevelLoader::GoalsOf(leagueLevel > 0 ? leagueLevel : CurrentLevelNo));
    GetObject().Add<PicturesAtHand>();
}

bool MapManager::ShouldDisplayNewEpisodeInstalled()
{
    // Celebrates only after an upgrade, when the player stands at the first level of the episode
    // numbered MAP_BACKGROUND_IMAGE_COUNT and that episode is not yet stored as unlocked.
    if (!VersionUpgrade::Instance().IsUpgraded || CurrentEpisodeNo != MAP_BACKGROUND_IMAGE_COUNT ||
        CurrentLevelNo != GetLevelsForEpisode(CurrentEpisodeNo).First ||
        Preferences::GetInt(PlayerPrefsKeys::UNLOCKED_EPISODE) == CurrentEpisodeNo)
        return false;
    // Stored before the celebration starts, so that the next visit to the map finds the episode
    // marked and does not celebrate again.
    Preferences::Set(PlayerPrefsKeys::UNLOCKED_EPISODE, CurrentEpisodeNo);
    StartRoutine(CelebrateInstalledEpisode());
    return true;
}

Routine MapManager::CelebrateInstalledEpisode()
{
    NewMapContent->LoadMapAsset(CurrentEpisodeNo - 1);  // until the new land is revealed
    co_await Until{[] { return !MorvexSceneManager::IsInLoading(); }};
    // The dialog has to be closed before the animation flow may begin, so the routine waits for it
    // here.
    co_await UntilClosed(
        DialogManager::Instance().ShowDialog(DialogLibrary::EpisodeUnlockedDialog, {.showDarkBackground = false}));
    co_await TellWhatHappened();
}

void MapManager::LoadMapAsset()
{
    // With the league on, CurrentEpisodeNo and EpisodeUnlocked keep the values they had.
    if (LevelLinks::IsLeagueOn()) return NewMapContent->LoadMapAsset(LeaguePicture);
    CurrentEpisodeNo = GetMapIdForLevel(CurrentLevelNo);
    // True when the last level moved the player into a new episode. If episode 11 begins with
    // level 201, a player who has just won 200 arrives with CurrentLevelNo 201 and first sees the
    // land of episode 10. Episode 1 has no land before it and is left out.
    EpisodeUnlocked = LevelBuilder::LastLevel.MovedToNextLevel && CurrentEpisodeNo > 1 &&
                      CurrentLevelNo == GetLevelsForEpisode(CurrentEpisodeNo).First;
    NewMapContent->LoadMapAsset(EpisodeUnlocked ? CurrentEpisodeNo - 1 : CurrentEpisodeNo);
}

Routine MapManager::TellWhatHappened()
{
    // LoadMapAsset may return before the land is ready, so the displays are prepared only after
    // this wait.
    co_await Until{[this] { return IsMapReady(); }};
    NewMapContent->PrepareMapDisplays();
    co_await NextFrame{};
    CurrentNewMapAnimationController->ShouldWaitForMapManager = false;
    CurrentNewMapAnimationController->StartAnimationFlow();
    // Captures nothing and asks for the instance when it is called, so the controller keeps no
    // pointer to this object.
    CurrentNewMapAnimationController->OnAnimationCompleted = [] { MapManager::Instance().OnMapAnimationsCompleted(); };
}

void MapManager::OnMapAnimationsCompleted()
{
    NewMapContent->PrepareMapDisplays();
    // The listeners are told once either way: half a second later through TellLater when there
    // were stars to collect, otherwise at once.
    if (starsCollected)
        StartRoutine(TellLater());
    else
        MapListeners::All.Tell(&IMapListener::MapAnimationsCompleted);
}

Routine MapManager::TellLater()
{
    co_await Seconds{0.5};
    MapListeners::All.Tell(&IMapListener::MapAnimationsCompleted);
}

void MapManager::ShouldShowChampionsLeague()
{
    // Works in both directions: when the league is not on, the land of the current episode comes
    // back. The displays must wait for the new land, which ShowLeague does.
    NewMapContent->LoadMapAsset(LevelLinks::IsLeagueOn() ? LeaguePicture : CurrentEpisodeNo);
    StartRoutine(ShowLeague());
}

Routine MapManager::ShowLeague()
{
    co_await Until{[this] { return IsMapReady(); }};
    NewMapContent->PrepareMapDisplays();
}

bool MapManager::IsMapReady() const
{
    return NewMapContent && NewMapContent->IsReady();
}

MapManager::TapBlock MapManager::BlockTaps()
{
    // Swipes and button clicks are blocked in two different places, so both blocks are taken and
    // handed to the caller as one value.
    return {CurrentSwipeManager->BlockSwipes(), SpriteButtonListener::Instance().BlockClicks()};
}

void MapManager::OnLevelStopClick(int levelNo)
{
    // A tap on a level while a dialog is open is dropped, so no second dialog is laid over the
    // first.
    if (DialogManager::Instance().AreThereActiveDialogs()) return;
    PrelevelDialog::Show(DialogLibrary::PrelevelDialog, levelNo);
}

void MapManager::OnSettingsClick()
{
    DialogManager::Instance().ShowDialog(DialogLibrary::SettingsDialog);
}

void MapManager::OnMapTouch()
{
    // Stands before the sound, so that a touch without a dialog to open stays silent.
    if (!DialogLibrary::EpisodeNavigationDialog) return;
    AudioManager::Play(AudioTag::UiClick);
    DialogManager::Instance().ShowDialog(DialogLibrary::EpisodeNavigationDialog, {.showDarkBackground = false});
}

void MapManager::ShowErrorMessage(const std::string& text)
{
    ShowErrorMessageAtPosition(text, UsualMessagePlace);
}

void MapManager::ShowErrorMessageAtPosition(const std::string& text, Vec3 position)
{
    ErrorMessage->SetPosition(position);
    UpdateErrorMessage(text);
}

// Leaves the position alone: the text appears where the message was last placed. ShowErrorMessage
// puts it back to the usual place.
void MapManager::UpdateErrorMessage(const std::string& text)
{
    ErrorMessage->Show(text);
}

}  // namespace game
