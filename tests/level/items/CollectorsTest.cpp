/*
 * Tests the pieces that collect cubes of one colour until they are full: blasters, which then
 * clear the line they aim at, and walls, which then uncover the pieces beneath them. Most tests
 * tap red cubes to fill one, wait for rest and read the score, the counts or the cells. Rows are
 * written from the top, so (0, 0) is the lower left corner, and nothing is refilled, which keeps
 * the expected numbers exact.
 */
#include "game/board/controllers/CollectorItemsController.h"
#include "game/items/collectors/BlasterCollectAnimation.h"
#include "game/shell/pools/ObjectPool.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct CollectorsTest : tests::Board {};

TEST_F(CollectorsTest, ABlasterTakesCubesUntilItIsFullAndClearsItsLine)
{
    // Red, in the lower left corner, aimed to the right.
    Play("1 3 4 1 3 4\n2 2 1 4 1 3\n157{capacity=4,direction=7,matchtype=1} 9 41 65 3 4");
    ASSERT_EQ(TypeAt(1, 0), ItemType::Blaster);
    Tap(0, 1);
    EXPECT_TRUE(RunUntil([] { return IsAtRest(); }, 5));
    Seconds(2);
    EXPECT_EQ(TypeAt(0, 0), ItemType::Blaster) << "two of four";
    // The cubes from the row above have dropped into the gap that the red pair left.
    for (int x : {0, 1})
        if (!At(x, 1).HasItem()) ADD_FAILURE();
    Play("2 2 4 1 3 4\n2 2 1 4 1 3\n157{capacity=4,direction=7,matchtype=1} 9 1 65 3 4");
    Tap(0, 1);
    EXPECT_FALSE(IsAtRest()) << "full: taps wait";
    Rest();
    Seconds(2);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Blaster)], 0);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Crate)], 0);
    // Four red cubes, the crate, and the three cubes in the line: 40 + 500 + 30 = 570.
    EXPECT_EQ(Score(), 40 + 500 + 3 * 10);
    EXPECT_EQ(CollectorItemsController::Instance().GetBlasters().WaitingToLaunchCount(), 0);
}

TEST_F(CollectorsTest, ABlasterShadesWhatLiesBelowItsCells)
{
    Play("157{capacity=9,direction=7,matchtype=1} 9 4\n1 3 3");
    EXPECT_TRUE(HasShadowAt(0, 1));
    EXPECT_TRUE(HasShadowAt(1, 1));
    Tap(1, 0);
    Rest();
    EXPECT_TRUE(HasShadowAt(0, 1));
    // The two 3s at the bottom are gone, so the right half has nothing beneath it, while the left
    // half still has the 1. Each cell of the blaster shows a shadow of its own.
    EXPECT_FALSE(HasShadowAt(1, 1));
}

TEST_F(CollectorsTest, WhatNothingHurtsStaysInTheLineAndPaysNothing)
{
    Play("2 2 4 1 3 4\n157{capacity=2,direction=7,matchtype=1} 9 41+ 4 3 4\n3 4 1 3 1 2", "goal duckgoal 9\n");
    Tap(0, 2);
    Rest();
    // The duck stays and neither it nor its bubble pays, so only the three cubes behind it count.
    EXPECT_EQ(Score(), 20 + 3 * 10 + 0);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Duck)], 1);
}

TEST_F(CollectorsTest, ABlasterPaysOnceForAllThatItClears)
{
    // A cube in a cage.
    Play("2 2 4 1 3 4\n157{capacity=2,direction=7,matchtype=1} 9 1{frame=1} 4 3 4");
    ASSERT_EQ(TypeAt(2, 0), ItemType::Cage);
    Tap(0, 1);
    Rest();
    EXPECT_EQ(Score(), 20 + 4 * 10);
    // A giant pinata, met at its own cell and at another one.
    for (const char* rows : {"2 2 9 9 3 4\n157{capacity=2,direction=7,matchtype=1} 9 72 9 3 4",
                             "157{capacity=2,direction=7,matchtype=1} 9 9 9 3 4\n2 2 72 9 4 3"}) {
        Play(rows);
        // The blaster lies in the bottom row of the first board and in the top row of the second,
        // so the red pair to tap is in the other one.
        Tap(0, At(0, 0).CurrentItem()->GetItemType() == ItemType::Blaster ? 1 : 0);
        Rest();
        EXPECT_EQ(Score(), 20 + 5000 + 2 * 10) << rows;
    }
}

TEST_F(CollectorsTest, ABlasterKeepsItsPaceAtAnyFrameRate)
{
    for (double fps : {60., 20.}) {
        Play("2 2 4 1 3 4 1 3 4\n157{capacity=2,direction=7,matchtype=1} 9 1 4 . 4 3 4 1");
        Tap(0, 1);
        ASSERT_TRUE(RunUntil([] { return !At(2, 0).HasItem(); }, 10));
        const double first = Clock::Time();
        while (At(8, 0).HasItem() && Clock::Time() < first + 2)
            Frames(1, 1 / fps);
        // Cell 8 goes six steps after cell 2, at 0.07 seconds each: 0.42 in all. A frame of slack
        // is needed because a change is only seen between frames, which are 0.05 seconds long at
        // 20 per second.
        EXPECT_NEAR(Clock::Time() - first, 6 * 0.07, 1 / fps + 0.02) << fps;
        Rest();
    }
}

TEST_F(CollectorsTest, ACubeWhoseFlightIsCutShortCountsAtOnce)
{
    Play("2 2 4 1\n3 4 1 3\n157{capacity=2,direction=7,matchtype=1} 9 3 4");
    Tap(0, 2);
    Frames(2);
    // The cubes vanish in mid-flight, yet both must count, or the blaster with room for two would
    // not fill.
    ObjectPool::RecycleAll(BlasterCollectAnimation::Flight);
    Rest();
    Seconds(2);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Blaster)], 0);
}

TEST_F(CollectorsTest, AWallUncoversWhatItHides)
{
    // A red wall of three tiles; the first, in the lower left corner, says what it needs.
    Play("2 2 4 1\n65{wall=a} 3 1 3\n3{wall=a,capacity=4,matchtype=1}+ 9{wall=a} 1 3", "goal crategoal 1\n");
    for (auto [x, y] : {std::pair{0, 0}, {1, 0}, {0, 1}})
        ASSERT_EQ(TypeAt(x, y), ItemType::Wall);
    Tap(0, 2);
    Rest();
    EXPECT_EQ(TypeAt(0, 1), ItemType::Wall) << "two of four";
    Play("2 2 2 2\n65{wall=a} 3 1 3\n3{wall=a,capacity=4,matchtype=1}+ 9{wall=a} 1 3", "goal crategoal 1\n");
    Tap(0, 2);
    EXPECT_FALSE(IsAtRest());
    Rest();
    EXPECT_EQ(TypeAt(0, 0), ItemType::SolidColor3);
    EXPECT_EQ(TypeAt(0, 1), ItemType::Crate);
    EXPECT_TRUE(At(0, 0).HasBubble);
    EXPECT_TRUE(At(0, 1).CurrentItem()->GetObject().IsActive());
    // Uncovering a crate does not break it, so the goal still asks for one.
    EXPECT_EQ(Level().Goals[0].Count, 1);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Wall)], 0);
}

TEST_F(CollectorsTest, WhatAWallUncoversRestsInItsCellAfterASlowFrame)
{
    Play("2 2 4 1\n65{wall=a,capacity=2,matchtype=1} 3{wall=a} 1 3");
    Tap(0, 1);
    ASSERT_TRUE(RunUntil([] { return TypeAt(0, 0) == ItemType::Crate; }, 10));
    Seconds(0.3);
    Frames(1, 0.3);  // the board still shakes when the pieces are put in their places
    Rest();
    for (int x : {0, 1})
        EXPECT_LT((At(x, 0).CurrentItem()->GetObject().Position() - At(x, 0).GetFrozenPosition()).Length(), 0.001f);
}

TEST_F(CollectorsTest, ARockBelowAWallBurstsWithTheRest)
{
    Play("99 2 2 1\n99{wall=a,capacity=2,matchtype=1} 3 1 3\n3 1 2 3", "goal stonegoal 9\n");
    for (int i = 0; i < 5; ++i, Frames())
        Level().CurrentGrid->ExplodeCell(&At(0, 2));
    Rest();
    // Two rocks have counted, the one on top and the one under the wall: 9 - 2 = 7, though the
    // wall still stands.
    EXPECT_EQ(Level().Goals[0].Count, 7);
    EXPECT_EQ(TypeAt(0, 1), ItemType::Wall);
    Tap(1, 2);
    Rest();
    EXPECT_EQ(TypeAt(0, 1), ItemType::None);
}

TEST_F(CollectorsTest, ManyOfOneColorFillOneAfterTheOther)
{
    Play("2 2 4 2 2\n1 3 1 3 4\n9{wall=a,capacity=2,matchtype=1} 3 9{wall=b,capacity=2,matchtype=1} 3 1");
    Tap(0, 2);
    Rest();
    // The first pair fills one wall and leaves the other waiting, so a second pair is needed.
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Wall)], 1);
    Tap(3, 2);
    Rest();
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Wall)], 0);
}

TEST_F(CollectorsTest, ABoardWithoutAGroupKeepsItsWalls)
{
    Play("2 3\n21 21{wall=a,capacity=2,matchtype=0}\n3 2");
    EXPECT_EQ(TypeAt(1, 1), ItemType::Wall);
}

}  // namespace
