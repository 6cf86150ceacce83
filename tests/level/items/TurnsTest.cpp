/*
 * Checks pieces whose state changes from turn to turn: diamonds, moles, oysters and potions. A tap
 * beside such a piece hits it, a tap elsewhere only lets the turn pass, and Hit explodes a cell
 * without any tap. Frames between two taps separates the turns, and leaving it out puts several
 * hits into one frame. The layer count tells open from closed: 1 means that the next hit takes the
 * piece.
 */
#include "game/items/base/SpriteBasedItem.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct TurnsTest : tests::Board {
    static void Hit(int x, int y) { Level().CurrentGrid->ExplodeCell(&At(x, y)); }
    static int Layers(int x, int y) { return At(x, y).CurrentItem()->GetLayerCount(); }
    static MatchType Color(int x, int y) { return At(x, y).CurrentItem()->GetWeakColor(); }
};

TEST_F(TurnsTest, ADiamondCanBeTakenEverySecondTurn)
{
    Play("1 1 2\n97 3 2\n1 1 2\n4 4 3", "goal diamondgoal 9\n");
    Tap(0, 3);
    EXPECT_EQ(TypeAt(0, 2), ItemType::Diamond) << "it was closed, and opens now";
    EXPECT_EQ(At(0, 2).CurrentItem()->GetLayerCount(), 1);
    Frames();
    // The first tap was above the diamond and this one is below it. Both touch it, but only the
    // second finds it open.
    Tap(0, 1);
    EXPECT_EQ(TypeAt(0, 2), ItemType::None);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 8);
}

TEST_F(TurnsTest, WhatHidesIsTakenByHitsInTwoTurnsRunning)
{
    for (const char* tile : {"77", "90"}) {
        // The groups beside it come first and last, the other one touches nothing.
        Play("1 1 " + std::string(tile) + " 2 2\n3 4 5 4 3\n3 1 2 1 3\n5 5 3 4 4", "goal duckgoal 9\n");
        Tap(0, 3);
        EXPECT_EQ(Layers(2, 3), 1) << "it has come out";
        Frames();
        Tap(0, 0);
        // Back to two layers, so the first hit is lost and two new ones are needed.
        EXPECT_EQ(Layers(2, 3), 2) << "a turn without a hit";
        Frames();
        Tap(3, 3);
        EXPECT_EQ(Layers(2, 3), 1);
        Frames();
        Hit(2, 3);
        EXPECT_EQ(TypeAt(2, 3), ItemType::None) << tile;
    }
}

TEST_F(TurnsTest, TwoBlastsOfOneFrameTakeAnOysterButNotAMole)
{
    Play("77 90\n1 2");
    // Each cell is hit twice with no frame in between. The oyster counts both hits, the mole only
    // the first.
    for (int x : {0, 1, 0, 1})
        Hit(x, 1);
    EXPECT_EQ(TypeAt(0, 1), ItemType::Mole);
    EXPECT_EQ(TypeAt(1, 1), ItemType::None);
}

TEST_F(TurnsTest, AMoleIsSeenInItsHoleAndInACage)
{
    Play("77 77{frame=1}\n1 2");
    for (int x : {0, 1}) {
        // The mole is looked up by its type instead of being taken as the current item. The cast
        // to a reference throws if the class is another one, which fails the test.
        auto& mole = dynamic_cast<SpriteBasedItem&>(*At(x, 1).FindItem(ItemType::Mole));
        // Whatever else the mole's object draws must have a lower order than the mole, or it would
        // be covered.
        for (SpriteRenderer* other : mole.GetObject().GetAll<SpriteRenderer>())
            EXPECT_TRUE(mole.CurrentSpriteRenderer == other || other->order < mole.GetSorting().Order) << x;
    }
}

TEST_F(TurnsTest, PotionsTakeTheNextColorOfTheLevelAfterEachTurn)
{
    // The potion line has its own numbers: 1 is red and 2 is blue there, while the cubes 1, 2 and
    // 3 of the board are yellow, red and blue.
    Play("56 3 3 56^68 60\n1 2 4 1 5\n1 2 4 1 5", "goal potiongoal 9\npotions 1 2\n");
    EXPECT_EQ(Color(0, 2), MatchType::Red);
    EXPECT_TRUE(Color(4, 2) == MatchType::Red || Color(4, 2) == MatchType::Blue) << "orange is no colour of the level";
    Tap(0, 0);
    // No frame has passed since the tap, so the potion is still in row 2 although the cubes below
    // it are gone.
    EXPECT_EQ(Color(0, 2), MatchType::Blue);
    EXPECT_EQ(Color(3, 2), MatchType::Red) << "below ivy nothing changes";
    Tap(1, 2);
    EXPECT_EQ(TypeAt(0, 2), ItemType::None) << "blue beside blue";
    // Only the potion at (0, 2) counts. The one below ivy also stands beside the blue pair.
    EXPECT_EQ(Level().Goals[0].Count, 8);
}

}  // namespace
