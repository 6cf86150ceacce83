/*
 * Decides from the highest level won and from stored marks whether an introduction is due on the
 * map. Some of these questions also write: when the player is past the point of a lesson, asking
 * marks it as completed, so that later calls end early. A caller should therefore pass the true
 * state of the feature and not ask just to look.
 */
#include "game/playscreen/tutorials/MapTutorials.h"

#include "game/core/inbox/InboxDAO.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/OnceDataHelper.h"

namespace game {

namespace {

/// The account's own mark of it; the other one stays on the device.
StoredOnce<bool> isSocialCompleted{OnceDataHelper::KeySocialTutorialCompleted};

int HighestLevel()
{
    return LevelHelper::Instance().GetHighestLevelUserWon();
}

/// True until the player is past the level at which the feature was introduced.
bool IsStillDue(MapTutorials::Tutorial& tutorial, int lastLevel)
{
    // With `lastLevel` 18, a player who has won 19 gets the mark and false; one at 18 gets true
    // and no mark.
    if (HighestLevel() > lastLevel) MapTutorials::Complete(tutorial);
    return HighestLevel() <= lastLevel;
}

}  // namespace

bool MapTutorials::ShouldDisplayZiboChestOpenTutorial(bool hasChest)
{
    return hasChest && HighestLevel() == 9;
}

bool MapTutorials::ShouldDisplayStarChestOpenTutorial(bool isAvailable, bool isFull)
{
    // IsStillDue comes before the chest's state, so a player past 18 gets the mark even while no
    // chest is available.
    return !IsCompleted(KeyStarChestOpenTutorial) && IsStillDue(KeyStarChestOpenTutorial, 18) && isAvailable && isFull;
}

bool MapTutorials::ShouldDisplayStarChestStarTutorial(int starsInChest)
{
    if (IsCompleted(KeyStarChestStartTutorial)) return false;
    // Stars in the chest complete the lesson at any level, though it is shown only at level 2.
    if (starsInChest > 0) Complete(KeyStarChestStartTutorial);
    return starsInChest <= 0 && HighestLevel() == 2;
}

bool MapTutorials::ShouldDisplaySocialTutorial()
{
    if (isSocialCompleted || HighestLevel() != 20 || IsCompleted(KeySocialTutorial) ||
        FastPropertiesHelper::Instance().IsInSocialTeam())
        return false;
    bool hasLives = InboxDAO::Instance().GetCountByType(InboxDAO::ASK_LIVES_TYPE) > 0;
    // A request for lives in the inbox completes the lesson unseen, with both of its marks.
    if (hasLives) CompleteSocialTutorial();
    return !hasLives;
}

void MapTutorials::CompleteSocialTutorial()
{
    isSocialCompleted = true;
    Complete(KeySocialTutorial);
}

bool MapTutorials::ShouldDisplayDailyBonusTutorial(bool isAvailable)
{
    // IsStillDue turns away and marks those above 25, the comparison turns away those below
    // without a mark.
    return !IsCompleted(KeyDailyBonusTutorial) && IsStillDue(KeyDailyBonusTutorial, 25) && HighestLevel() == 25 &&
           isAvailable;
}

bool MapTutorials::ShouldDisplayTeamChestTutorial()
{
    return !IsCompleted(KeyTeamChestTutorial) && HighestLevel() > 21;
}

bool MapTutorials::ShouldDisplayTeamTournamentTutorial()
{
    return !IsCompleted(KeyTeamTournamentTutorial) && HighestLevel() > 20;
}

}  // namespace game
