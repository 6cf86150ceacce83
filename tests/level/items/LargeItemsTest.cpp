/*
 * Checks pieces that cover several cells: giant pinatas, billboards, stones, cans and crates of
 * soda. For a piece of two by two the board text gives its tile at the lower left and leaves the
 * other three cells as 9, while billboards and stones are written tile by tile. The recurring
 * question is how often one blow counts when it reaches several cells, and it is answered through
 * goals, score and layer counts. Where the direction matters, InformToBeExplodedBySpecialItem
 * comes before ExplodeCell.
 */
#include "game/items/base/SpriteBasedItem.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct LargeItemsTest : tests::Board {};

TEST_F(LargeItemsTest, AGiantPinataSwingsAwayFromAHitAndThenShowsIt)
{
    const struct {
        Direction from;
        int right, up;
    } hits[] = {{Direction::Left, 1, 0}, {Direction::Down, 0, 1}, {Direction::Up, 0, -1}, {Direction::None, -1, 0}};
    // Turns an offset into -1, 0 or 1 and ignores anything within 0.1, so 0.3 gives 1 and 0.05
    // gives 0.
    auto side = [](float way) { return (way > 0.1f) - (way < -0.1f); };
    for (auto [from, right, up] : hits) {
        Play("9 9\n72 9");
        auto& pinata = dynamic_cast<SpriteBasedItem&>(*At(0, 0).CurrentItem());
        const SpriteRenderer& picture = *pinata.CurrentSpriteRenderer;
        const SpriteRef whole = picture.sprite;
        const Vec3 rest = picture.GetObject().Position();
        // The direction has to be known before the cell explodes. A hit from the left pushes the
        // picture right, and one without a direction pushes it left.
        pinata.InformToBeExplodedBySpecialItem(nullptr, from);
        Level().CurrentGrid->ExplodeCell(&At(0, 0));
        Seconds(0.05);
        EXPECT_EQ(picture.sprite, whole);
        // By 0.22 seconds the picture has changed and is away from its place; a second later it
        // must be back.
        Seconds(0.17);
        EXPECT_NE(picture.sprite, whole);
        const Vec3 way = picture.GetObject().Position() - rest;
        EXPECT_EQ(std::pair(side(way.x), side(way.y)), std::pair(right, up)) << int(from);
        Seconds(1);
        EXPECT_LT((picture.GetObject().Position() - rest).Length(), 0.001f);
    }
}

TEST_F(LargeItemsTest, ABlastHitsAGiantPinataOnce)
{
    Play("9 9 3 83\n72 9 1 2\n83 1 1 3\n1 2 3 1\n3 4 1 2", "goal giantpinatagoal 2\n");
    auto layers = [] { return At(0, 3).CurrentItem()->GetLayerCount(); };
    // This group touches (1, 3) from below and from the right, and still no layer is lost.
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
    // The last layer pays 5000 once and clears all four cells, whichever of them was struck.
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
    // The star at (1, 1) is already gone, so a hit in a later frame takes nothing more and the
    // goal stays at 7.
    hit(1, 1);
    EXPECT_EQ(Level().Goals[0].Count, 7) << "each star once";
    EXPECT_EQ(TypeAt(1, 2), ItemType::Billboard);
    // The third and last star clears the whole billboard, including the two tiles whose stars went
    // earlier.
    hit(2, 1);
    EXPECT_EQ(Level().Goals[0].Count, 6);
    for (auto [x, y] : {std::pair{1, 2}, {1, 1}, {2, 1}})
        EXPECT_EQ(TypeAt(x, y), ItemType::None);
}

TEST_F(LargeItemsTest, ATappedGroupPaysEachStarOnce)
{
    Play("98 98 98\n1 1 98\n3 1 2", "goal billboardgoal 9\n");
    Tap(0, 1);
    // The three cubes touch (0, 2), (1, 2) and (2, 1) but not the corner at (2, 2), so 9 becomes
    // 6.
    EXPECT_EQ(Level().Goals[0].Count, 6);
    EXPECT_EQ(Score(), 30 + 3 * 500);
}

TEST_F(LargeItemsTest, ABlastPaysEachStarOnce)
{
    Play("81 98 98\n3 1 2", "goal billboardgoal 9\n");
    Tap(0, 1);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 7);
    EXPECT_EQ(Score(), 250 + 2 * 500);
}

// A free function cannot use the fixture's Level, so it asks LevelBuilder for the active one.
void Hit(int x, int y)
{
    game::Level& level = *LevelBuilder::ActiveLevel();
    level.CurrentGrid->ExplodeCell(level.CurrentGrid->At(x, y));
}

TEST_F(LargeItemsTest, AStoneBurstsWithTheFirstTileThatBreaks)
{
    Play("99 99 99\n1 2 99\n3 1 2", "goal stonegoal 9\n");
    for (int i = 0; i < 4; ++i, Frames()) {
        Hit(0, 2);
        Hit(0, 2);  // in the same frame
    }
    Rest();
    // Four frames with two hits each cost four of five layers, because the second hit of a frame
    // does not count.
    EXPECT_EQ(At(0, 2).CurrentItem()->GetLayerCount(), 1);
    EXPECT_EQ(At(1, 2).CurrentItem()->GetLayerCount(), 5);
    EXPECT_EQ(Score(), 0);
    Hit(0, 2);
    EXPECT_EQ(Level().Goals[0].Count, 8) << "one after the other";
    Seconds(0.15);
    EXPECT_EQ(Level().Goals[0].Count, 7);
    // The tile at (2, 2) is due to burst anyway. Hitting it early must not count it twice: four
    // tiles bring 9 down to 5 and pay 500 each.
    Hit(2, 2);  // while it still waits for its turn
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 5);
    EXPECT_EQ(Score(), 4 * 500);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Stone)], 0);
}

TEST_F(LargeItemsTest, CansFallAsLongAsTheLevelWantsThem)
{
    Play("9 9 1 1\n69 9 1 83\n1 2 3 4\n2 83 2 1", "goal cangoal 9\ngoal duckgoal 1\n");
    // The place of the can goal in Goals is not taken for granted but looked up by type.
    auto left = [] { return Level().Goals[Level().Goals[0].Type == ItemType::CanToss ? 0 : 1].Count; };
    Tap(2, 3);  // two cubes of the group touch it
    EXPECT_EQ(left(), 7);
    EXPECT_EQ(Score(), 30 + 2 * 250);
    Rest();
    Tap(1, 0);  // its blast ends below the cans
    Rest();
    EXPECT_EQ(left(), 7);
    // Strikes two opposite corners in turn; the limit of nine ends the loop if the goal stops
    // falling. Once the goal is met, the cans have to leave the board.
    for (int hits = 0; left() > 0 && hits < 9; ++hits)
        Hit(hits % 2, 2 + hits % 2);
    Rest();
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::CanToss)], 0);
}

TEST_F(LargeItemsTest, ABombThatReachesOneCellOfTheCansTakesTwo)
{
    Play("9 9 1 2\n69 9 1 2\n1 2 83 4\n2 3 2 1", "goal cangoal 9\n");
    // The blast touches the cans just at (1, 2), diagonally above the bomb, and still takes 9 down
    // to 7.
    Tap(2, 1);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 7);
}

TEST_F(LargeItemsTest, ACrateOfSodaGivesTheBottleOfTheGroupsColor)
{
    Play("9 9 2 2\n138 9 6 6\n1 1 3 4\n2 83 2 1", "goal sodagoal 9\n");
    auto bottles = [] { return At(0, 2).CurrentItem()->GetLayerCount(); };
    ASSERT_EQ(bottles(), 5);
    // The 6s are orange, a colour this crate does not hold, so it keeps its five bottles.
    Tap(2, 2);
    EXPECT_EQ(bottles(), 5) << "there is no orange one";
    Rest();
    int score = Score();
    Tap(1, 1);  // touches it twice
    EXPECT_EQ(bottles(), 4);
    EXPECT_EQ(Score() - score, 20 + 1000);
    Rest();
    // The yellow bottle is taken, so another yellow group can no longer hurt the crate.
    EXPECT_FALSE(At(0, 2).CurrentItem()->CanExplodeDueToExplodeInNeigbour(MatchType::Yellow));
    EXPECT_EQ(Level().Goals[0].Count, 8);
}

TEST_F(LargeItemsTest, ABlastTakesOneBottle)
{
    Play("9 9 2 2\n165 9 83 3\n1 3 3 4\n2 4 2 1", "goal sodagoal 5\n");
    // Looked up anew on each call, because the cell is empty after the last bottle.
    auto crate = [] { return At(0, 2).CurrentItem(); };
    ASSERT_EQ(TypeAt(1, 3), ItemType::Soda);
    EXPECT_FALSE(crate()->CanExplodeDueToExplodeInNeigbour(MatchType::Red));
    Tap(2, 2);  // two of its cells
    Rest();
    EXPECT_EQ(crate()->GetLayerCount(), 3);
    for (int i = 0; i < 3; ++i) {
        crate()->InformToBeExplodedBySpecialItem(nullptr, Direction::Up);
        Hit(1, 3);
        Seconds(0.1);
        // The first strike of the third round takes the last bottle, and then there is no crate
        // left to inform.
        if (crate()) crate()->InformToBeExplodedBySpecialItem(nullptr, Direction::Up);
        Hit(1, 2);  // the same anvil, one cell lower
        Seconds(0.5);
    }
    Rest();
    // The bomb took one bottle and three rounds took one each, so 5 becomes 1. The two strikes of
    // a round count as one.
    EXPECT_EQ(Level().Goals[0].Count, 1);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Soda)], 0);
}

}  // namespace
