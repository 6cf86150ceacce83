#include "tests/level/Board.h"

using namespace game;

namespace {

struct ObstaclesTest : tests::Board {
    /// As often as it takes, each in a frame of its own.
    static int HitsToBreak(int x, int y)
    {
        for (int hits = 1; hits < 10; ++hits) {
            Level().CurrentGrid->ExplodeCell(&At(x, y));
            if (!At(x, y).HasItem()) return hits;
            Frames();
        }
        return 0;
    }
};

TEST_F(ObstaclesTest, CratesTakeAsManyHitsAsTheyHaveLayers)
{
    Play("65 66 67\n1 2 1", "goal crategoal 3\n");
    for (int x = 0; x < 3; ++x) {
        EXPECT_EQ(At(x, 1).CurrentItem()->GetLayerCount(), x + 1);
        EXPECT_EQ(HitsToBreak(x, 1), x + 1);
    }
    EXPECT_EQ(Score(), 3 * 500);
    EXPECT_TRUE(Level().IsGoalsCompleted());
}

TEST_F(ObstaclesTest, AGroupTakesOneLayerOfEachCrateBesideIt)
{
    Play("66 65 4\n1 1 65\n2 1 3", "goal crategoal 9\n");
    Tap(0, 1);
    EXPECT_EQ(At(0, 2).CurrentItem()->GetLayerCount(), 1) << "two cubes touch it, in one frame";
    EXPECT_EQ(TypeAt(1, 2), ItemType::None);
    EXPECT_EQ(TypeAt(2, 1), ItemType::None);
    EXPECT_EQ(Score(), 2 * 500 + 30);
    Rest();
    EXPECT_EQ(TypeAt(0, 2), ItemType::Crate) << "it doesn't fall";
}

}  // namespace
