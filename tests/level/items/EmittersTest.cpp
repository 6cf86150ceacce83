#include "tests/level/Board.h"

using namespace game;

namespace {

struct EmittersTest : tests::Board {
    static int Balloons() { return Level().ItemCounts[int(ItemType::Balloon)]; }
    static void Hit(int x, int y) { Level().CurrentGrid->ExplodeCell(&At(x, y)); }
};

TEST_F(EmittersTest, AGeneratorThrowsWhatItsGoalNeeds)
{
    Play("74 1 2\n3 4 1\n2 1 3", "goal balloongoal 2\n");
    Hit(0, 2);
    Hit(0, 2);
    Rest();
    EXPECT_EQ(Balloons(), 1) << "one for a frame's hits";
    Hit(0, 2);
    Rest();
    EXPECT_EQ(Balloons(), 2);
    Hit(0, 2);
    Rest();
    EXPECT_EQ(Balloons(), 2) << "enough of them are there";
    EXPECT_EQ(TypeAt(0, 2), ItemType::BalloonGenerator);
    EXPECT_EQ(CountItems(), 9) << "each takes the place of a cube";
    EXPECT_EQ(At(0, 2).CurrentItem()->GetFireworksPriority(), -1);
}

TEST_F(EmittersTest, ARetryForgetsWhatIsInTheAir)
{
    Play("74 1 2\n3 4 1\n2 1 3", "goal balloongoal 2\n");
    Hit(0, 2);
    Seconds(0.3);
    EXPECT_EQ(Balloons(), 1) << "on its way";
    Play("74 1 2\n3 4 1\n2 1 3", "goal balloongoal 2\n");
    Rest();
    EXPECT_EQ(Balloons(), 0);
    for (Cell* cell : Level().CurrentGrid->WalkOnExistings())
        EXPECT_NE(cell->CurrentItem()->GetItemType(), ItemType::Balloon);
}

}  // namespace
