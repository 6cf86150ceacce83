#pragma once
#include "game/core/stores/Stored.h"

namespace game {

/// Which features of the map were introduced. Each introduction comes once.
struct MapTutorials {
    /// There is a value once it was completed.
    using Tutorial = Stored<bool>;
    static inline Tutorial KeyStarChestStartTutorial{"TutorialStarChestStart"},
        KeyStarChestOpenTutorial{"TutorialStarChestOpen"}, KeyDailyBonusTutorial{"TutorialDailyBonus"},
        KeyTeamChestTutorial{"TutorialTeamChest"}, KeyTeamTournamentTutorial{"TutorialTeamTournament"},
        KeySocialTutorial{"TutorialSocialCompleted"};

    static bool IsCompleted(const Tutorial& tutorial) { return tutorial.IsStored(); }
    static void Complete(Tutorial& tutorial) { tutorial = true; }

    // Whether they are due. What the player has of the feature is for its owner to say.
    static bool ShouldDisplayZiboChestOpenTutorial(bool hasChest);
    /// `isFull`: the star chest can be opened.
    static bool ShouldDisplayStarChestOpenTutorial(bool isAvailable, bool isFull);
    /// `starsInChest`: without those that still have to fly into it.
    static bool ShouldDisplayStarChestStarTutorial(int starsInChest);
    static bool ShouldDisplaySocialTutorial();
    static void CompleteSocialTutorial();
    static bool ShouldDisplayDailyBonusTutorial(bool isAvailable);
    static bool ShouldDisplayTeamChestTutorial();
    static bool ShouldDisplayTeamTournamentTutorial();
};

}  // namespace game
