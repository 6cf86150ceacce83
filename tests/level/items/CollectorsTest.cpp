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
    for (int x : {0, 1})
        if (!At(x, 1).HasItem()) ADD_FAILURE();
    Play("2 2 4 1 3 4\n2 2 1 4 1 3\n157{capacity=4,direction=7,matchtype=1} 9 1 65 3 4");
    Tap(0, 1);
    EXPECT_FALSE(IsAtRest()) << "full: taps wait";
    Rest();
    Seconds(2);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Blaster)], 0);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Crate)], 0);
    EXPECT_EQ(Score(), 40 + 500 + 3 * 10);
    EXPECT_EQ(CollectorItemsController::Instance().GetBlasters().WaitingToLaunchCount(), 0);
}

TEST_F(CollectorsTest, WhatNothingHurtsStaysInTheLineAndPaysNothing)
{
    Play("2 2 4 1 3 4\n157{capacity=2,direction=7,matchtype=1} 9 41+ 4 3 4\n3 4 1 3 1 2", "goal duckgoal 9\n");
    Tap(0, 2);
    Rest();
    EXPECT_EQ(Score(), 20 + 3 * 10 + 0);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Duck)], 1);
}

TEST_F(CollectorsTest, ACubeWhoseFlightIsCutShortCountsAtOnce)
{
    Play("2 2 4 1\n3 4 1 3\n157{capacity=2,direction=7,matchtype=1} 9 3 4");
    Tap(0, 2);
    Frames(2);
    ObjectPool::RecycleAll(BlasterCollectAnimation::Flight);
    Rest();
    Seconds(2);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Blaster)], 0);
}

}  // namespace
