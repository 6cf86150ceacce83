/*
 * Checks how fireworks launch rockets on their second hit and how each rocket keeps its target
 * until it lands. The pool's count of spawned rockets shows whether any fly.
 */
#include "game/board/building/ItemFactory.h"
#include "game/items/fireworks/FireworksRocket.h"
#include "game/shell/pools/ObjectPool.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct FireworksTest : tests::Board {
    // Lets frames pass after the hit, so that two calls in a row are not hits of one frame.
    static void Hit(int x, int y)
    {
        Level().CurrentGrid->ExplodeCell(&At(x, y));
        Frames();
    }
};

TEST_F(FireworksTest, TheSecondHitSendsThreeRocketsToWhatTheLevelNeeds)
{
    Play("65 65 9 65\n100 9 9 9", "goal crategoal 4\n");
    Hit(0, 0);
    Rest();
    EXPECT_EQ(TypeAt(0, 0), ItemType::Fireworks);
    Hit(0, 0);
    Hit(0, 0);  // no more boxes in it
    EXPECT_FALSE(At(0, 0).CurrentItem()->CanFall());
    Rest();
    // Three rockets take the three crates, one each, so the goal falls from 4 to 1.
    EXPECT_EQ(Level().Goals[0].Count, 1);
    EXPECT_EQ(CountItems(), 0);
    EXPECT_EQ(ObjectPool::CountSpawned(FireworksRocket::Rocket), 0);
}

TEST_F(FireworksTest, RocketsWithoutATargetDoNotFly)
{
    Play("9 9\n100 9");
    Hit(0, 0);
    Hit(0, 0);
    Rest();
    EXPECT_EQ(CountItems(), 0);
    EXPECT_EQ(ObjectPool::CountSpawned(FireworksRocket::Rocket), 0);
}

TEST_F(FireworksTest, ARocketLandsWhereItsTargetLastStood)
{
    Play("9 9 9\n1 9 100");
    Hit(2, 0);
    Hit(2, 0);
    Seconds(0.5);  // all that fly aim at the only cube
    ASSERT_EQ(ObjectPool::CountSpawned(FireworksRocket::Rocket), 1);
    Item* cube = At(0, 0).CurrentItem();
    cube->RemoveSelf();
    At(0, 0).SetCurrentItem(nullptr);
    // The pool hands out the object the rocket aimed at, now in another cell. A rocket that
    // followed the object would destroy this new cube.
    ItemFactory::CreateItemAtCell(ItemType::SolidColor1, At(1, 1));  // the same object out of its pool
    Rest();
    EXPECT_EQ(Level().ItemCounts[int(ItemType::SolidColor1)], 1);
}

TEST_F(FireworksTest, ARocketTakenBackStillHits)
{
    Play("65 9 9\n9 9 100", "goal crategoal 3\n");
    Hit(2, 0);
    Hit(2, 0);
    Seconds(0.5);
    ObjectPool::RecycleAll(FireworksRocket::Rocket);
    // The hit counts at once when the rocket is recycled, without waiting for Rest: 3 becomes 2.
    EXPECT_EQ(Level().Goals[0].Count, 2);
    Rest();
}

}  // namespace
