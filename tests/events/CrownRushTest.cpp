/*
 * Checks how the list of events from the server becomes live events, and how the crown rush counts
 * wins through restarts, crashes and changes of that list. The first fixture feeds lists through
 * Tell and reads back which rush is live. The second begins with rush 731 and plays levels through
 * the manager, where LevelStarted has to come before LevelWin or LevelLost.
 */
#include "game/core/identity/UserIdHelper.h"
#include "game/events/crownrush/CrownRushEventManager.h"
#include "game/events/live/EventDataHelper.h"
#include "tests/events/Events.h"

using namespace game;

namespace {

struct EventListTest : tests::Events {
    // Gives 0 when no rush is live, so the tests use ids above 0.
    static int IdOfRush()
    {
        auto* rush = LiveEvent<CrownRushEventManager>();
        return rush ? rush->EventId() : 0;
    }
};

TEST_F(EventListTest, AnEventIsForThosePlayersWhomItIsMeantFor)
{
    struct {
        // A bound of 0 sets no limit. Who has won level 19 counts as being at 20: a least level of
        // 20 lets them in and a highest of 19 keeps them out. Filter 9 takes the player who hasn't
        // paid and turns away the one who has, while 10 takes the one who has.
        int level, least, most, clientLeast, clientMost, filter;
        bool pays, fits;
    } cases[] = {
        {19, 20, 0, 0, 0, 15, false, true},    {18, 20, 0, 0, 0, 15, false, false},
        {19, 0, 19, 0, 0, 15, false, false},   {19, 0, 20, 3196, 0, 15, false, true},
        {19, 0, 0, 3197, 0, 15, false, false}, {19, 0, 0, 0, 3195, 15, false, false},
        {19, 0, 0, 0, 0, 9, false, true},      {19, 0, 0, 0, 0, 9, true, false},
        {19, 0, 0, 0, 0, 10, true, true},      {19, 0, 0, 0, 0, 5, false, false},
    };
    for (auto& each : cases) {
        // The second row needs level 18 after the first has won 19, so progress has to start from
        // nothing in each row.
        LevelHelper::Instance().Reset();
        WinUpTo(each.level);
        UserIdHelper::Instance().IsPaidUser = each.pays;
        wire::EventData event = Event(EventType::CrownRush, 1);
        event.set_minlevel(each.least);
        event.set_maxlevel(each.most);
        event.set_minclientversion(each.clientLeast);
        event.set_maxclientversion(each.clientMost);
        event.set_filter(each.filter);
        EXPECT_EQ(EventDataHelper::IsEligible(event), each.fits) << &each - cases;
    }
}

TEST_F(EventListTest, EventsComeChangeAndGoWithTheServersList)
{
    Tell({Event(EventType::CrownRush, 7, Hour), Event(EventType(5), 8), Event(EventType(77), 9)});
    EXPECT_EQ(IdOfRush(), 7);
    StartAgain();
    EXPECT_EQ(IdOfRush(), 7);
    Tell({Event(EventType::CrownRush, 7, 2 * Hour)});
    // The newer list gave the same id two hours. After 1.5 hours the rush is live, though its
    // first hour is over; after 2.5 it is gone.
    Clock::ShiftUtc(1.5 * Hour);
    EXPECT_EQ(IdOfRush(), 7);
    Clock::ShiftUtc(Hour);
    EXPECT_EQ(IdOfRush(), 0);
    Tell({Event(EventType::CrownRush, 10)});
    EXPECT_EQ(IdOfRush(), 10);
    Tell({});
    EXPECT_EQ(IdOfRush(), 0);
    StartAgain();
    EXPECT_EQ(IdOfRush(), 0);
}

TEST_F(EventListTest, AnIdThatCantBeOneIsLeftOut)
{
    wire::EventData wrong = Event(EventType::CrownRush, 7);
    // 2^40 has more bits than a 32-bit int can hold, and the lower 32 are all zero, so cutting it
    // down would give 0.
    wrong.set_id(std::int64_t(1) << 40);
    Tell({wrong, Event(EventType::CrownRush, 8)});
    EXPECT_EQ(IdOfRush(), 8);
}

struct CrownRushTest : tests::Events {
    CrownRushTest() { Tell({Event(EventType::CrownRush, 731)}); }
    static CrownRushEventManager& Rush() { return *LiveEvent<CrownRushEventManager>(); }
    static void Win()
    {
        Rush().LevelStarted();
        Rush().LevelWin();
    }
    // Stands for a start after a crash in a level: the crowns come back only when
    // RestoreCrownStage follows the restart. A plain StartAgain in the middle of a level costs
    // them all.
    static void StartAfterCrash()
    {
        StartAgain();
        CrownRushEventManager::RestoreCrownStage();
    }
};

TEST_F(CrownRushTest, CrownsAddUpToThreeAndALossTakesThemAll)
{
    EXPECT_TRUE(Rush().ShouldShowInfoPopupAutomatically);
    // The fourth win finds three crowns already there and adds none, so the special items go 2, 4,
    // 6, 6.
    for (int crowns : {1, 2, 3, 3}) {
        Win();
        EXPECT_EQ(Rush().CrownStage, crowns);
        EXPECT_EQ(Rush().SpecialItems().size(), std::size_t(2 * crowns));
    }
    StartAgain();
    EXPECT_EQ(Rush().CrownStage, 3);
    EXPECT_FALSE(Rush().ShouldShowInfoPopupAutomatically);
    Rush().LevelStarted();
    Rush().LevelLost();
    EXPECT_EQ(Rush().CrownStage, 0);
    EXPECT_EQ(Rush().PreviousCrownStage, 3);
    // Even the restoring start must not bring back crowns that an ended level has lost.
    StartAfterCrash();
    EXPECT_EQ(Rush().CrownStage, 0);
}

TEST_F(CrownRushTest, CrownsOutliveACrashInALevelAndCountInTheNext)
{
    Win();
    Win();
    Rush().LevelStarted();
    StartAfterCrash();
    EXPECT_EQ(Rush().CrownStage, 2);
    Win();
    StartAfterCrash();
    EXPECT_EQ(Rush().CrownStage, 3);
    // Left for good in the middle of a level.
    Rush().LevelStarted();
    StartAgain();
    EXPECT_EQ(Rush().CrownStage, 0);
}

TEST_F(CrownRushTest, OtherTimesTakeNoCrownsFromALevel)
{
    Win();
    Win();
    Rush().LevelStarted();
    // The id is the same and only the duration differs, so the running level goes on and its win
    // brings the third crown.
    Tell({Event(EventType::CrownRush, 731, Hour)});
    EXPECT_EQ(Rush().Duration(), Hour);
    Rush().LevelWin();
    EXPECT_EQ(Rush().CrownStage, 3);
}

TEST_F(CrownRushTest, TheNextEventBeginsWithoutCrowns)
{
    Win();
    Tell({Event(EventType::CrownRush, 732)});
    EXPECT_EQ(Rush().CrownStage, 0);
    EXPECT_TRUE(Rush().ShouldShowInfoPopupAutomatically);
}

TEST_F(CrownRushTest, OnlyTheFirstTenCrownsAreAnnounced)
{
    for (int i = 0; i < 12; ++i) {
        // Cleared by hand, so that a true value afterwards can only come from this win. The loss
        // at the end of the round takes the crown away, which makes each win a first crown again;
        // rounds 0 to 9 announce it, 10 and 11 don't.
        Rush().ShouldShowInfoPopupAutomatically = false;
        Win();
        EXPECT_EQ(Rush().ShouldShowInfoPopupAutomatically, i < 10) << i;
        Rush().LevelStarted();
        Rush().LevelLost();
    }
}

}  // namespace
