#include "tests/level/Board.h"

using namespace game;

namespace {

struct LargeItemsTest : tests::Board {};

TEST_F(LargeItemsTest, ABlastHitsAGiantPinataOnce)
{
    Play("9 9 3 83\n72 9 1 2\n83 1 1 3\n1 2 3 1\n3 4 1 2", "goal giantpinatagoal 2\n");
    auto layers = [] { return At(0, 3).CurrentItem()->GetLayerCount(); };
    Tap(1, 2);
    EXPECT_EQ(layers(), 3) << "cubes don't hurt it";
    Rest();
    Tap(0, 2);  // reaches two of its cells
    Rest();
    EXPECT_EQ(layers(), 2);
    Seconds(1);
    At(1, 4).CurrentItem()->InformToBeExplodedBySpecialItem(nullptr, Direction::Up);
    Level().CurrentGrid->ExplodeCell(&At(1, 4));
    EXPECT_EQ(layers(), 1);
    int score = Score();
    Seconds(1);
    At(1, 3).CurrentItem()->InformToBeExplodedBySpecialItem(nullptr, Direction::Up);
    Level().CurrentGrid->ExplodeCell(&At(1, 3));
    EXPECT_EQ(Score() - score, 5000);
    EXPECT_EQ(Level().Goals[0].Count, 1);
    for (auto [x, y] : {std::pair{0, 3}, {0, 4}, {1, 4}, {1, 3}})
        EXPECT_EQ(TypeAt(x, y), ItemType::None);
}

TEST_F(LargeItemsTest, ABillboardGoesWithItsLastStar)
{
    Play("1 98 1\n2 98 98\n3 1 2", "goal billboardgoal 9\n");
    auto hit = [](int x, int y) { Level().CurrentGrid->ExplodeCell(&At(x, y)); };
    hit(1, 2);
    hit(1, 1);
    Frames();
    hit(1, 1);
    EXPECT_EQ(Level().Goals[0].Count, 7) << "each star once";
    EXPECT_EQ(TypeAt(1, 2), ItemType::Billboard);
    hit(2, 1);
    EXPECT_EQ(Level().Goals[0].Count, 6);
    for (auto [x, y] : {std::pair{1, 2}, {1, 1}, {2, 1}})
        EXPECT_EQ(TypeAt(x, y), ItemType::None);
}

TEST_F(LargeItemsTest, ATappedGroupPaysEachStarOnce)
{
    Play("98 98 98\n1 1 98\n3 1 2", "goal billboardgoal 9\n");
    Tap(0, 1);
    EXPECT_EQ(Level().Goals[0].Count, 6);
    EXPECT_EQ(Score(), 30 + 3 * 500);
}

}  // namespace
