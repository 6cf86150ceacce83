#include "tests/level/Board.h"

using namespace game;

namespace {

struct TurnsTest : tests::Board {};

TEST_F(TurnsTest, ADiamondCanBeTakenEverySecondTurn)
{
    Play("1 1 2\n97 3 2\n1 1 2\n4 4 3", "goal diamondgoal 9\n");
    Tap(0, 3);
    EXPECT_EQ(TypeAt(0, 2), ItemType::Diamond) << "it was closed, and opens now";
    EXPECT_EQ(At(0, 2).CurrentItem()->GetLayerCount(), 1);
    Frames();
    Tap(0, 1);
    EXPECT_EQ(TypeAt(0, 2), ItemType::None);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 8);
}

}  // namespace
