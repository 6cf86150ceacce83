/*
 * Plays three steps of the map: the question for consent, the level button's move and the change
 * to a new episode's land. Each step looks for itself whether it is due and returns false at once
 * if it is not. The last two are tied by MapManager's EpisodeUnlocked: while it is set the level
 * step stands back, and the episode step clears it. RegisterMapSteps puts one object of each kind
 * into its slot of MapSteps.
 */
#include "game/map/steps/UnlockSteps.h"

#include "game/board/level/LevelBuilder.h"
#include "game/core/account/ConsentHelper.h"
#include "game/map/MapLinks.h"
#include "game/map/MapManager.h"
#include "game/map/page/LevelButton.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/steps/MapSteps.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

/// Asks for the player's consent to the use of data.
struct ConsentPopupAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        ConsentHelper& consent = ConsentHelper::Instance();
        if (!consent.ShouldShowConsentPopup()) {
            consent.SendConsentData();
            co_return false;
        }
        co_await Seconds{0.5};
        consent.ShowConsentPopup();
        // The popup must be shown first, because the wait is for whatever dialog is active at this
        // moment.
        co_return co_await UntilClosed(DialogManager::Instance().GetActiveDialog());
    }
};

/// The level button moves on to the next level.
struct LevelUnlockedAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool shouldWaitForNextProcess) override
    {
        MapManager& map = MapManager::Instance();
        if (!LevelBuilder::LastLevel.MovedToNextLevel || map.EpisodeUnlocked) co_return false;
        map.NewMapContent->CurrentLevelButton().PlayButtonAnimation();
        // The || is taken before the ?:, so either condition alone gives the longer pause.
        co_await Seconds{shouldWaitForNextProcess || MapLinks::HasLevelChest() ? 1.8 : 0.85};
        co_return true;
    }
};

/// The land of the new episode takes the place of the old one.
struct EpisodeUnlockedAnimation : MapAnimation {
    bool WillProcess() override { return MapManager::Instance().EpisodeUnlocked; }
    RoutineFor<bool> Process(bool, bool) override
    {
        MapManager& map = MapManager::Instance();
        // Reads and clears the flag in one go, so one unlocking swaps the land once; WillProcess
        // only looks at it.
        if (!std::exchange(map.EpisodeUnlocked, false)) co_return false;
        map.NewMapContent->LoadMapAsset(map.CurrentEpisodeNo);
        map.NewMapContent->CurrentLevelButton().UpdateLevelButton(true);
        co_return true;
    }
};

}  // namespace

void RegisterMapSteps()
{
    static ConsentPopupAnimation consentPopup;
    static LevelUnlockedAnimation levelUnlocked;
    static EpisodeUnlockedAnimation episodeUnlocked;
    MapSteps::Set(MapStep::ConsentPopup, consentPopup);
    MapSteps::Set(MapStep::LevelUnlocked, levelUnlocked);
    MapSteps::Set(MapStep::EpisodeUnlocked, episodeUnlocked);
}

}  // namespace game
