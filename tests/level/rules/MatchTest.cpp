/*
 * Checks how the grid finds groups of touching pieces and how cells are linked to each other.
 * GetMatch answers for one cell, with the size of its group and what a tap there would make.
 * PopulateAllMatchesIntoList goes over the whole board and lists the groups one by one. Both
 * depend on the links between cells, which the last test checks around a hole.
 */
#include "tests/level/Board.h"

using namespace game;

namespace {

// One row of tiles and what GetMatch should say about its left cell. A case that names no special
// or combo expects none.
struct Group {
    const char* name;
    const char* row;
    int size;
    ItemType special = ItemType::None, combo = ItemType::None;
};

struct MatchTest : tests::Board {};
struct GroupTest : tests::Board, testing::WithParamInterface<Group> {};

TEST_P(GroupTest, IsWhatTouchesTheLeftCell)
{
    const Group& expected = GetParam();
    Play(expected.row);
    MatchGroup group = Level().CurrentGrid->GetMatch(&At(0, 0));
    EXPECT_EQ(group.Size, expected.size);
    EXPECT_EQ(group.CanMatchExplode, expected.size > 1);
    // SpecialItemType is read only if the group can make something. Otherwise its value is not
    // looked at.
    EXPECT_EQ(group.CanGenerateSpecialItem ? group.SpecialItemType : ItemType::None, expected.special);
    EXPECT_EQ(group.ComboType, expected.combo);
}

// Five or six cubes make a rocket, seven or eight a bomb, nine a disco ball. Special pieces group
// with one another whatever their kind, and the two strongest decide the combo, ball before bomb
// before rocket: 84 81 83 is a ball with a bomb.
INSTANTIATE_TEST_SUITE_P(
    All, GroupTest,
    testing::Values(Group{"Alone", "1 2 1", 1}, Group{"OverAHole", "1 1 . 1", 2}, Group{"Four", "1 1 1 1 2 1", 4},
                    Group{"Five", "1 1 1 1 1", 5, ItemType::Rocket}, Group{"Six", "1 1 1 1 1 1", 6, ItemType::Rocket},
                    Group{"Seven", "1 1 1 1 1 1 1", 7, ItemType::Bomb},
                    Group{"Eight", "1 1 1 1 1 1 1 1", 8, ItemType::Bomb},
                    Group{"Nine", "1 1 1 1 1 1 1 1 1", 9, ItemType::DiscoBall}, Group{"OneSpecial", "81 1 81", 1},
                    Group{"Rockets", "81 82 1", 2, ItemType::None, ItemType::DoubleRocket},
                    Group{"RocketAndBomb", "81 83", 2, ItemType::None, ItemType::RocketAndBomb},
                    Group{"BombsBeforeRockets", "81 83 83", 3, ItemType::None, ItemType::DoubleBomb},
                    Group{"BallAndRocket", "84 81", 2, ItemType::None, ItemType::DiscoBallAndRocket},
                    Group{"BallAndBombBeforeRocket", "84 81 83", 3, ItemType::None, ItemType::DiscoBallAndBomb},
                    Group{"Balls", "84 83 85", 3, ItemType::None, ItemType::DoubleDiscoBall}),
    [](const auto& group) { return std::string(group.param.name); });

TEST_F(MatchTest, FallingCubesAreLeftOut)
{
    Play("1 1 1");
    At(1, 0).CurrentItem()->IsFalling = true;
    // The falling cube in the middle breaks the row, so the left one is alone and the third is out
    // of reach. Asked about the falling cube itself, the group is empty.
    EXPECT_EQ(Level().CurrentGrid->GetMatch(&At(0, 0)).Size, 1);
    EXPECT_EQ(Level().CurrentGrid->GetMatch(&At(1, 0)).Size, 0);
    std::vector<MatchGroup> groups;
    Level().CurrentGrid->PopulateAllMatchesIntoList(groups);
    ASSERT_EQ(groups.size(), 1u) << "the hints still see them, and know that they move";
    EXPECT_TRUE(groups[0].AtLeastOneFalling);
}

TEST_F(MatchTest, TheWholeBoardFallsIntoGroupsWithoutOverlap)
{
    Play("1 1 2 81\n9 1 2 83\n3 3 . 83");
    std::vector<MatchGroup> groups;
    Level().CurrentGrid->PopulateAllMatchesIntoList(groups);
    std::vector<int> sizes;
    for (const MatchGroup& group : groups)
        sizes.push_back(group.Size);
    // The 3s at the bottom left come first, then the three 1s that begin at (0, 2), the 2s, and
    // the two bombs with the rocket. A group is listed where its first cell is met and not again
    // from its others.
    EXPECT_THAT(sizes, testing::ElementsAre(2, 3, 2, 3)) << "column by column, from the bottom";
}

TEST_F(MatchTest, CellsKnowTheirNeighboursAndTheWayDown)
{
    Play("1 2 1\n2 . 2\n1 2 1");
    const MorvexGrid& grid = *Level().CurrentGrid;
    EXPECT_THAT(At(1, 0).GetCachedNeigbours(false), testing::ElementsAre(&At(0, 0), &At(2, 0)));
    // Clockwise from the left. The hole above is left out in both lists.
    EXPECT_THAT(At(1, 0).GetCachedNeigbours(true), testing::ElementsAre(&At(0, 0), &At(0, 1), &At(2, 1), &At(2, 0)));
    // The search for the way down skips the hole, while JustBelowCell looks one row down and finds
    // nothing.
    EXPECT_EQ(At(1, 2).FirstExistingBottomCell, &At(1, 0));
    EXPECT_FALSE(At(1, 2).JustBelowCell);
    EXPECT_TRUE(At(1, 0).IsFloor);
    EXPECT_TRUE(At(1, 2).IsFilling);
    EXPECT_FALSE(At(0, 1).IsFilling);
    EXPECT_EQ(grid.GetCellWithDirection(&At(0, 0), Direction::RightUp), &At(1, 1)) << "holes are cells too";
    EXPECT_EQ(grid.GetCellWithDirection(&At(0, 0), Direction::Left), nullptr);
    // The direction is the way from the argument to this cell: from (0, 0) one goes right and up
    // to reach (2, 2).
    EXPECT_EQ(At(2, 2).GetDirectionTo(&At(0, 0)), Direction::RightUp);
    EXPECT_EQ(At(0, 0).GetDirectionTo(&At(0, 2)), Direction::Down);
}

}  // namespace
