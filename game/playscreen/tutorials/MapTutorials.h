#pragma once

namespace game {

/// Which features of the map were introduced. Each introduction comes once.
struct MapTutorials {
    static constexpr const char *KeyStarChestStartTutorial = "TutorialStarChestStart",
                                *KeyStarChestOpenTutorial = "TutorialStarChestOpen",
                                *KeyDailyBonusTutorial = "TutorialDailyBonus",
                                *KeyTeamChestTutorial = "TutorialTeamChest",
                                *KeyTeamTournamentTutorial = "TutorialTeamTournament",
                                *KeySocialTutorial = "TutorialSocialCompleted";

    static bool IsCompleted(const char* key);
    static void Complete(const char* key);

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
