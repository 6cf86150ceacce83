/*
 * Checks how a level ends, is tried again and goes on: wins with their finale, losses, extra
 * moves, boards without a pair and retries in the midst of things. PlayWatched writes a small
 * level from rows, moves and goals; a test then taps and waits for the state it needs. IsWon comes
 * before the finale and IsOver after it, so a test that looks at the finale stops between the two.
 * DeadBoardTest runs a table of boards through the same fixture.
 */
#include "game/board/building/LevelTries.h"
#include "game/board/level/win/WinAnimation.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

/// How a level ends, begins anew and goes on.
struct EndTest : tests::Board {
    // The inventory is one shared instance, so its values are set afresh for each test.
    EndTest() { InventoryHelper::Instance().SetInitialValues(); }
    // By default a single move is given and nine ducks are asked for. A board without a duck
    // therefore cannot be won by accident.
    void PlayWatched(const std::string& rows, int moves = 1, const std::string& goals = "goal duckgoal 9\n")
    {
        PlaySource("name Test\nmoves " + std::to_string(moves) + "\n" + goals +
                   "stars 1 2 3\ngroup 1 drop=0 : 1*1\nboard\n" + rows);
    }
    static int Lives() { return LifeStatusHelper::Instance().GetNumberOfLives(); }
};

TEST_F(EndTest, AWinPaysTheMovesThatAreLeft)
{
    int lives = Lives();
    PlayWatched("1 1 2 3 2 3 2 3", 4, "goal yellowcubegoal 1\n");
    // A life is taken as soon as the level begins and given back when it is won, so leaving midway
    // would cost it.
    EXPECT_EQ(Lives(), lives - 1);
    Frames(3);
    Tap(0, 0);
    Frames(3);
    EXPECT_TRUE(TapListener::Instance()->IsBlocked()) << "the last ones are flying";
    ASSERT_TRUE(RunUntil([] { return Level().IsWon(); }));
    EXPECT_EQ(Lives(), lives) << "a won level costs no life";
    // One of four moves went on the tap. The finale spends the other three, hence 0 at its end.
    EXPECT_EQ(Level().MovesLeftBeforeWin(), 3);
    ASSERT_TRUE(RunUntil([] { return Level().IsOver(); }));
    EXPECT_EQ(Level().MovesLeft(), 0);
    // The pair brings 2 * 10. What the finale itself hits may add more, so this is only a lower
    // bound.
    EXPECT_GE(Score(), 20 + 3 * WinAnimation::PointsForMove);
    EXPECT_TRUE(FallManager::IsAtRest());
}

TEST_F(EndTest, TheFinaleSpendsNoTry)
{
    AbDataHelper::Instance().WriteValue(AbDataHelper::KeyLevelMove, "1,1");  // more moves from the first try on
    // Eight of the nine moves are left for the finale, and none of them may be counted as a try.
    PlayWatched("1 1 2 3 2 3 2 3", 9, "goal yellowcubegoal 2\n");
    Frames(3);
    Tap(0, 0);
    ASSERT_TRUE(RunUntil([] { return Level().IsOver(); }, 30));
    EXPECT_EQ(LevelTries::LevelMoveABCount(), 0);
}

TEST_F(EndTest, ASkippedFinalePaysEachMoveOnce)
{
    PlayWatched("1 1 2 3 2 3 2 3", 6, "goal yellowcubegoal 2\n");
    Frames(3);
    Tap(0, 0);
    ASSERT_TRUE(RunUntil([] { return Score() >= 20 + 2 * WinAnimation::PointsForMove; }));
    // Dividing whole numbers drops points too few for a full move. If two of the five moves left
    // have been paid, three more are due at the price for skipping.
    int before = Score(), paid = (before - 20) / WinAnimation::PointsForMove;
    // Without a move still to pay, the skip would have nothing to prove.
    ASSERT_LT(paid, 5);
    Level().SkipWinAnimations();
    EXPECT_EQ(Score(), before + (5 - paid) * game::Level::SkipRocketScore);
    EXPECT_TRUE(Level().IsOver());
    // Long enough for any routine of the finale that survived the skip to pay a move a second
    // time.
    Seconds(10);
    EXPECT_EQ(Score(), before + (5 - paid) * game::Level::SkipRocketScore) << "nothing goes on behind the dialog";
}

TEST_F(EndTest, ALossWaitsForRestAndExtraMovesGoOn)
{
    PlayWatched("1 1 2 2 3 3");
    Frames(3);
    Tap(0, 0);
    EXPECT_TRUE(TapListener::Instance()->IsBlocked());
    // The only move is spent, but pieces are still moving and might yet meet a goal, so the loss
    // has to wait.
    EXPECT_FALSE(Level().IsLost());
    ASSERT_TRUE(RunUntil([] { return Level().IsLost(); }, 5));
    EXPECT_EQ(Level().OffersShown(), 1);
    Level().ContinueLevelAfterDelay(0.2f);
    Seconds(0.3);
    // The offer adds five moves to none, and the board takes taps and gives hints again.
    EXPECT_EQ(Level().MovesLeft(), 5);
    EXPECT_FALSE(TapListener::Instance()->IsBlocked());
    EXPECT_FALSE(BoosterTapListener::Instance()->IsBlocked());
    EXPECT_TRUE(HintManager::Instance().IsWatching());
    Level().ContinueLevelAfterDelayEx(0.2f);
    Seconds(0.3);
    EXPECT_EQ(Level().MovesLeft(), 8) << "a video brings three";
}

TEST_F(EndTest, AFullWallBurstsBeforeTheLevelIsJudged)
{
    // It hides the duck that is still needed. Without the pair that fills it, nothing can be tapped or shuffled.
    for (int moves : {1, 9}) {
        // With one move the level would be judged for having none left, with nine for having no
        // pair. In both cases the wall must burst first.
        PlayWatched("1 2 4 3\n5 41{wall=a,capacity=2,matchtype=2} 6 3", moves, "goal duckgoal 1\n");
        Frames(3);
        Tap(3, 0);
        ASSERT_TRUE(RunUntil([] { return Level().IsWon() || Level().IsLost(); }, 10));
        EXPECT_TRUE(Level().IsWon()) << moves;
        EXPECT_EQ(Level().OffersShown(), 0);
        // A loss decided too early could still arrive after the win, so some time passes before
        // the last check.
        Seconds(5);
        EXPECT_FALSE(Level().IsLost());
    }
}

TEST_F(EndTest, TheLastToyIsSavedBeforeABoardWithoutPairsIsJudged)
{
    for (auto [toy, goal] : {std::pair{"41", "duckgoal"}, {"51", "ufogoal"}})
        for (int moves : {1, 9}) {
            // The toy stands on the pair. Once that is tapped the toy sinks to the bottom, and
            // only a single cube is left beside it, so rescue and dead board come together.
            PlayWatched(std::string(toy) + " 2\n1 1", moves, "goal " + std::string(goal) + " 1\n");
            Frames(3);
            Tap(0, 0);
            ASSERT_TRUE(RunUntil([] { return Level().IsWon() || Level().IsLost(); }, 10));
            EXPECT_FALSE(Level().IsLost()) << toy;
            EXPECT_EQ(Level().OffersShown(), 0);
        }
}

struct Dead {
    const char* name;
    const char* row;
    // The last one says whether a pair of cubes can be tapped after the wait; specials do not
    // count for it.
    bool lost, offered, shuffled;
};
struct DeadBoardTest : EndTest, testing::WithParamInterface<Dead> {};

TEST_P(DeadBoardTest, IsShuffledOrLost)
{
    const Dead& dead = GetParam();
    // A shuffle is random, so one lucky seed would prove little.
    for (unsigned seed = 1; seed <= 20; ++seed) {
        engine::Random::Seed(seed);
        PlayWatched(dead.row, 9);
        int count = CountItems();
        Seconds(4);
        EXPECT_EQ(Level().IsLost(), dead.lost);
        EXPECT_EQ(Level().OffersShown() > 0, dead.offered);
        // A shuffle only moves pieces about: none may come or go.
        EXPECT_EQ(CountItems(), count);
        EXPECT_TRUE(IsAtRest());
        std::vector<MatchGroup> groups;
        Level().CurrentGrid->PopulateAllMatchesIntoList(groups);
        bool pair = std::ranges::any_of(groups, [](auto& group) {
            return group.CanMatchExplode && !group.ClickedCell->CurrentItem()->IsSpecialItem();
        });
        EXPECT_EQ(pair, dead.shuffled) << seed;
    }
}

// A shuffle needs two cubes alike and cells that touch: 1 2 1 can become 1 1 2, but the gaps in
// the fifth row keep its three cubes apart in any order. A special can always be tapped, so the
// last board is not lost though no shuffle would help it. Where cubes are alike, specials do not
// stop the shuffle.
INSTANTIATE_TEST_SUITE_P(All, DeadBoardTest,
                         testing::Values(Dead{"ThreePieces", "1 2 1", false, false, true},
                                         Dead{"Many", "1 2 3 1 2 3 1 2 3", false, false, true},
                                         Dead{"BesideTwoSpecials", "1 2 81 83 1 2", false, false, true},
                                         Dead{"NoTwoAlike", "1 2 3 4", true, false, false},
                                         Dead{"NoTwoTouching", "1 . 1 . 1", true, false, false},
                                         Dead{"OnlyASpecial", "1 81 3 4", false, false, false}),
                         [](const auto& dead) { return std::string(dead.param.name); });

TEST_F(EndTest, ARetryAtAnyMomentStartsAfresh)
{
    PlaySource(
        "name Test\nmoves 30\ngoal yellowcubegoal 50\nstars 1 2 3\ngroup 1 : 1*3 2*3 3*3 81*1 83*1 84*1\nboard\n"
        "21 21 21 21 21\n21 21 21 21 21\n21+ 21 83 81 21\n21+ 21 84 81 21\n");
    for (int attempt = 0; attempt < 60; ++attempt) {
        // This reference turns empty once the old attempt is gone, which is how the test knows
        // that the retry has taken place.
        Ref<Attempt> old = Level().Attempt;
        for (int tap = 0; tap < 3; ++tap) {
            Tap(engine::Random::Range(0, 5), engine::Random::Range(0, 4));
            // Anything from no wait at all to some dozens of frames lets the retry fall into
            // matches, falls and blasts alike.
            Frames(engine::Random::Range(0, 40));
        }
        LevelBuilder::Instance().RetryLevel();
        // A second request before the first is carried out must do no harm.
        LevelBuilder::Instance().RetryLevel();
        ASSERT_TRUE(RunUntil([&] { return !old; }, 20));
        EXPECT_EQ(Level().MovesLeft(), 30);
        EXPECT_EQ(CountItems(), 20);
        int counted = 0;
        for (int count : Level().ItemCounts)
            counted += count;
        // The board has 5 * 4 cells. Any other sum would mean that pieces of the old attempt were
        // still booked to the new one.
        EXPECT_EQ(counted, 20);
        EXPECT_TRUE(IsAtRest());
    }
}

}  // namespace
