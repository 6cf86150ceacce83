/*
 * Plays small boards to pin down how cages, ivy and jelly take hits and what they do to the piece
 * in their cell. Boards are written from the top row down while y counts from the bottom, so the
 * last row of the text is y 0. Tap plays a cell as a player would, and Hit strikes one cell
 * directly. Some checks read the board in the frame of the hit, others after Rest, because
 * freeing, falling and growing end at different times.
 */
#include "tests/level/Board.h"

using namespace game;

namespace {

struct CoversTest : tests::Board {
    static void Hit(int x, int y) { Level().CurrentGrid->ExplodeCell(&At(x, y)); }
    static int Jellies()
    {
        int count = 0;
        for (Cell* cell : Level().CurrentGrid->WalkOnExistings())
            count += cell->HasItem() && cell->CurrentItem()->GetItemType() == ItemType::Jelly;
        return count;
    }
};

TEST_F(CoversTest, ACageIsBrokenByOneHitAndFreesWhatItHolds)
{
    Play("1 1 3{frame=1} 3\n2 4 2 5", "goal framegoal 1\n");
    EXPECT_EQ(TypeAt(2, 1), ItemType::Cage);
    // The caged 3 forms no group with the 3 beside it, so this tap leaves the cage whole. After
    // the cage is gone, the tap on (3, 1) takes both.
    Tap(2, 1);
    EXPECT_EQ(TypeAt(2, 1), ItemType::Cage);
    Tap(0, 1);
    EXPECT_EQ(TypeAt(2, 1), ItemType::SolidColor3);
    EXPECT_EQ(Score(), 20) << "a cage pays nothing";
    Frames();
    EXPECT_EQ(At(2, 1).CurrentItem()->RelativeContainer->LocalScale().x, 1);
    Tap(3, 1);
    EXPECT_EQ(TypeAt(2, 1), ItemType::None);
}

TEST_F(CoversTest, WhatComesOutOfASwayingCageStandsStraight)
{
    Play("1 1 3{frame=1} 3\n2 4 2 5", "goal framegoal 2\n");
    Tap(2, 1);  // in vain: it wobbles
    Seconds(0.05);
    At(2, 1).CurrentItem()->RelativeContainer->SetLocalPosition({0.1f, 0.1f});
    Tap(0, 1);
    Rest();
    const Object& cube = At(2, 1).CurrentItem()->GetObject();
    EXPECT_EQ(cube.Rotation(), 0);
    EXPECT_EQ(cube.WorldScale(), One);
    EXPECT_EQ(cube.Position(), At(2, 1).GetFrozenPosition());
}

TEST_F(CoversTest, ATileAloneInACageIsAGroupOfOne)
{
    Play("1 98{frame=1} 2\n1 3 2", "goal billboardgoal 1\n");
    Tap(0, 0);
    EXPECT_EQ(TypeAt(1, 1), ItemType::Billboard);
    Rest();
    // The first group has only opened the cage. The billboard tile inside has no others of its
    // kind, so one touch by the 2s finishes it.
    Tap(2, 0);
    EXPECT_EQ(TypeAt(1, 1), ItemType::None);
    EXPECT_EQ(Level().Goals[0].Count, 0);
}

TEST_F(CoversTest, ABlasterTakesTheCageWithItsItem)
{
    Play("3{frame=1} 1\n2 4", "goal duckgoal 1\n");
    At(0, 1).CurrentItem()->ExplodeByBlasterItem();
    EXPECT_EQ(TypeAt(0, 1), ItemType::None);
}

TEST_F(CoversTest, AnEggKeepsItsShellInTheFrameThatFreesIt)
{
    Play("1 71{frame=1} 2\n1 1 4", "goal easteregggoal 1\n");
    Tap(0, 0);  // touches the cage from two sides
    ASSERT_EQ(TypeAt(1, 1), ItemType::EasterEgg);
    // Cubes at (0, 1) and (1, 0) both touch the cell. One touch opens the cage, and the other must
    // not cost the egg a layer in that frame.
    EXPECT_EQ(At(1, 1).CurrentItem()->GetLayerCount(), 2);
}

TEST_F(CoversTest, IvyTakesTheHitsOfItsCellAndPaysOnce)
{
    Play("1 3^68 2\n1 1 2\n4 5 4", "goal ivygoal 2\n");
    Tap(1, 2);
    EXPECT_TRUE(At(1, 2).HasCellItem());
    Tap(0, 1);
    // Three cubes pay 10 each and the ivy 500, although (0, 2) and (1, 1) both touch its cell.
    EXPECT_EQ(Score(), 30 + 500) << "the group touches it twice";
    EXPECT_EQ(Level().Goals[0].Count, 1);
    EXPECT_EQ(TypeAt(1, 2), ItemType::SolidColor3);
    Frames();
    EXPECT_FALSE(At(1, 2).HasCellItem());
    Rest();
    EXPECT_EQ(TypeAt(1, 1), ItemType::SolidColor3) << "free to fall";

    Play("81 3^68 2\n4 5 4", "goal ivygoal 2\n");
    Tap(0, 1);
    Rest();
    const int before = Score();
    Hit(1, 1);
    EXPECT_EQ(Score(), before + 10) << "the rocket has taken only the ivy";
}

TEST_F(CoversTest, JellyGrowsAfterATurnThatHitNone)
{
    Play("123 1 2 4\n3 2 3 5\n4 3 4 1\n5 5 3 1", "goal jellygoal 1\n");
    EXPECT_EQ(Level().Goals[0].Count, 1) << "the level counts those that it begins with";
    Tap(3, 0);
    EXPECT_EQ(Jellies(), 2);
    EXPECT_EQ(Level().Goals[0].Count, 2);
    Rest();
    // Of 16 pieces the tap removes two. The new jelly replaces a piece instead of adding one, so
    // 14 are left.
    EXPECT_EQ(CountItems(), 14);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Jelly)], 2);

    Hit(0, 3);
    Rest();
    EXPECT_EQ(Jellies(), 1);
    EXPECT_EQ(Level().Goals[0].Count, 1);
}

TEST_F(CoversTest, AJellyThatIsHitWhileItGrowsHasSwallowedItsCell)
{
    Play("123 1\n2 3\n4 4", "goal jellygoal 1\n");
    Tap(0, 0);
    // The jelly at (0, 2) can grow to the right or down, so the test looks up which cell it took.
    int x = TypeAt(1, 2) == ItemType::Jelly, y = x ? 2 : 1;
    ASSERT_EQ(TypeAt(x, y), ItemType::Jelly);
    Frames(3);
    Hit(x, y);
    EXPECT_EQ(TypeAt(x, y), ItemType::None);
    Rest();
    // Six pieces less the two tapped ones and the jelly that was hit make three: the old jelly and
    // two of the three other cubes.
    EXPECT_EQ(CountItems(), 3);
    int cubes = 0;
    for (int type = int(ItemType::SolidColor1); type <= int(ItemType::SolidColor6); ++type)
        cubes += Level().ItemCounts[type];
    EXPECT_EQ(cubes, 2);
}

}  // namespace
