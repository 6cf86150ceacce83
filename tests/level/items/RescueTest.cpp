/*
 * Plays small boards with ducks, giant ducks and ufos on them, and checks when these move or
 * leave, what they pay and which goal they lower. Play builds the board from text whose last row
 * is y 0, so Tap and TypeAt count rows from the bottom. A tap only starts things off: the tests
 * then let frames pass with Frames, Seconds, RunUntil or Rest before they look at the result.
 * Score and goal counts are read last, when the pieces have left.
 */
#include "engine/core/Clock.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct RescueTest : tests::Board {
    /// When the cell is empty, from now on.
    static double SecondsUntilEmpty(int x, int y)
    {
        // Game time, not wall time. If the cell is still filled after 5 seconds the expectation
        // fails, but the test goes on with the time that has passed.
        double start = Clock::Time();
        EXPECT_TRUE(RunUntil([=] { return !At(x, y).HasItem(); }, 5));
        return Clock::Time() - start;
    }
};

TEST_F(RescueTest, DucksLeaveTheFloorOneAfterTheOther)
{
    Play("83 2 3\n41 42 45\n1 1 1", "goal duckgoal 4\n");
    Tap(0, 1);
    Tap(0, 2);
    Rest();
    // Nine pieces less the bomb and the cube beside it. The two ducks next to the bomb stay.
    EXPECT_EQ(CountItems(), 7) << "nothing breaks a duck, and it can't be tapped";
    Tap(1, 0);
    ASSERT_TRUE(RunUntil([] { return !FallManager::AreThereFallingItems() && TypeAt(0, 0) == ItemType::Duck; }, 5));
    // The order of these three calls matters: each starts measuring when the cell before it has
    // emptied. The first duck stands on the floor for about 0.4 seconds, the others follow 0.1
    // seconds apart.
    EXPECT_NEAR(SecondsUntilEmpty(0, 0), 0.41, 0.06);
    EXPECT_NEAR(SecondsUntilEmpty(1, 0), 0.1, 0.04);
    EXPECT_NEAR(SecondsUntilEmpty(2, 0), 0.1, 0.04);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 1);
    // The bomb's tap brought 510, the three cubes of the bottom row 10 each, and each duck 2500.
    EXPECT_EQ(Score(), 510 + 30 + 3 * 2500);
}

TEST_F(RescueTest, AGiantDuckFallsOnlyWithRoomBelowBothItsCells)
{
    Play("9 9 3\n121 9 3\n1 2 4\n1 2 3", "goal giantduckgoal 2\n");
    // A single 121 in the text fills a block of two by two cells and is written at its lower left
    // one. It still counts as one item below.
    for (auto [x, y] : {std::pair{0, 2}, {0, 3}, {1, 3}, {1, 2}})
        ASSERT_EQ(TypeAt(x, y), ItemType::GiantDuck);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::GiantDuck)], 1);
    Tap(0, 0);
    Rest();
    EXPECT_EQ(TypeAt(0, 2), ItemType::GiantDuck) << "the right side still stands on cubes";
    Tap(1, 0);
    // Two opposite corners are enough to show that the whole block has come down two rows.
    ASSERT_TRUE(RunUntil([] { return TypeAt(0, 0) == ItemType::GiantDuck && TypeAt(1, 1) == ItemType::GiantDuck; }, 5));
    EXPECT_EQ(TypeAt(0, 2), ItemType::None);
    EXPECT_EQ(TypeAt(1, 2), ItemType::None);
    Rest();
    // What is left is the right column. The score is two taps of two cubes at 10 each, and the
    // duck.
    EXPECT_EQ(CountItems(), 4);
    EXPECT_EQ(Score(), 40 + 10000);
    EXPECT_EQ(Level().Goals[0].Count, 1);
}

TEST_F(RescueTest, AGiantDuckShadesWhatItLandsOn)
{
    Play("9 9\n121 9\n1 1\n2 3\n4 4\n3 62");
    Tap(0, 3);
    Rest();
    EXPECT_TRUE(HasShadowAt(0, 3));
    EXPECT_TRUE(HasShadowAt(1, 3));
    // With both cells emptied in one frame the duck comes down one more row, onto the pair of 4s
    // that is tapped next.
    Level().CurrentGrid->ExplodeCell(&At(0, 2));
    Level().CurrentGrid->ExplodeCell(&At(1, 2));
    Rest();
    Tap(0, 1);
    Rest();
    EXPECT_TRUE(HasShadowAt(0, 1));
    EXPECT_FALSE(HasShadowAt(1, 1)) << "none falls on a pinata";
}

TEST_F(RescueTest, AUfoClimbsOneCellATurn)
{
    Play("2 4 4\n3 4 5\n51 5 4\n1 3 3\n5 2 1", "goal ufogoal 1\n");
    Tap(1, 1);
    EXPECT_EQ(TypeAt(0, 2), ItemType::Ufo) << "not in the frame of the tap";
    Frames(4);
    EXPECT_EQ(TypeAt(0, 3), ItemType::Ufo);
    EXPECT_EQ(TypeAt(0, 2), ItemType::SolidColor3);
    Rest();
    // There is still a cube above it at (0, 4), so a second climb would have been possible.
    EXPECT_EQ(TypeAt(0, 3), ItemType::Ufo) << "once";
    EXPECT_NEAR(At(0, 3).CurrentItem()->GetObject().Position().y, At(0, 3).GetFrozenPosition().y, 0.001f);
}

TEST_F(RescueTest, AUfoLeavesFromTheFloorAndFreesItsColumn)
{
    // The second goal asks for no ufo. It leaves and pays all the same, and the duck goal keeps
    // its 1, while the ufo goal goes from 2 to 1.
    for (const char* goal : {"goal ufogoal 2\n", "goal duckgoal 1\n"}) {
        Play("2 4\n3 2\n51 4\n1 1", goal);
        const int score = Score();
        Tap(0, 0);
        Seconds(4);
        Rest();
        EXPECT_EQ(TypeAt(0, 0), ItemType::SolidColor3);
        EXPECT_EQ(TypeAt(0, 1), ItemType::SolidColor2);
        EXPECT_EQ(Score() - score, 20 + 2500);
        EXPECT_EQ(Level().Goals[0].Count, 1);
    }
}

TEST_F(RescueTest, WhatAUfoSwapsWithCanFallAtOnce)
{
    Play("2 4 4\n3 4 5\n51 5 4\n1 3 3\n1 2 1", "goal ufogoal 1\n");
    Tap(1, 1);
    ASSERT_TRUE(RunUntil([] { return TypeAt(0, 3) == ItemType::Ufo; }, 1));
    Seconds(0.16);
    // This takes both cubes below the ufo's old cell shortly after the swap began, so the cube
    // that came down in the swap has two more rows to fall. An offset left over from the swap
    // would show in the positions below.
    Tap(0, 0);
    Rest();
    for (Cell* cell : Level().CurrentGrid->WalkOnExistings())
        if (cell->HasItem())
            EXPECT_NEAR(cell->CurrentItem()->GetObject().Position().y, cell->GetFrozenPosition().y, 0.001f)
                << cell->ToString();
}

}  // namespace
