/*
 * Checks obstacles that stand in a single cell: how many hits they take, which groups hurt them,
 * what they pay and what they leave behind. The Pieces table drives two tests over many kinds,
 * while crates, barrels, eggs, coconuts, vases, gifts and penguins have tests for their own rules.
 * Whether hits fall in one frame or in several matters throughout, because some pieces ignore a
 * second hit of the same frame and others do not. Frames between two hits is therefore part of
 * what is being tested.
 */
#include "engine/core/Clock.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct ObstaclesTest : tests::Board {
    static Item& PieceAt(int x, int y) { return *At(x, y).CurrentItem(); }
    static void Hit(int x, int y) { Level().CurrentGrid->ExplodeCell(&At(x, y)); }

    /// As often as it takes, each in a frame of its own.
    static int HitsToBreak(int x, int y)
    {
        // Gives up after nine hits and returns 0, which matches no expected count. On success it
        // returns before the next frame, so callers see the board as the last hit left it.
        for (int hits = 1; hits < 10; ++hits) {
            Hit(x, y);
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
    // The two single crates pay 500 each and the three cubes 30. The double crate has lost a layer
    // but pays nothing yet.
    EXPECT_EQ(Score(), 2 * 500 + 30);
    Rest();
    EXPECT_EQ(TypeAt(0, 2), ItemType::Crate) << "it doesn't fall";
}

// HurtBy lists tile numbers, which are one above the MatchType value, so "2" stands for red with
// the value 1. Score is the total over all the hits, not the pay for each.
constexpr struct {
    int Tile, Hits, Score;
    const char* HurtBy;  ///< the cubes whose groups hurt it when it is new
} Pieces[] = {
    {112, 3, 500, "1"},      // coloured crate
    {124, 1, 500, "3"},      // another
    {92, 1, 1000, ""},       // metal crate
    {62, 1, 1000, ""},       // pinata
    {91, 3, 500, "123456"},  // watermelon
    {48, 4, 500, "123456"},  // ring tower
    {64, 2, 500, "123456"},  // light bulb
    {78, 4, 500, "123456"},  // penguin
    {79, 3, 0, "123456"},    // barrel
    {105, 1, 500, "2"},      // coloured balloon
    {71, 2, 500, "123456"},  // easter egg
    {80, 2, 1000, ""},       // coconut
    {40, 2, 500, "6"},       // vase
    {47, 2, 500, "123456"},  // gift
    {95, 2, 500, "123456"},  // honey
};

TEST_F(ObstaclesTest, EachTakesItsHitsAndPaysOnce)
{
    for (auto piece : Pieces) {
        Play(std::to_string(piece.Tile) + " 2\n3 4");
        std::string hurting;
        // Asked before the first hit, since the colours that hurt a piece can change as it loses
        // layers.
        for (int color = 0; color < MatchColorCount; ++color)
            if (PieceAt(0, 1).CanExplodeDueToExplodeInNeigbour(MatchType(color))) hurting += std::to_string(color + 1);
        EXPECT_EQ(hurting, piece.HurtBy) << piece.Tile;
        int score = Score();
        EXPECT_EQ(HitsToBreak(0, 1), piece.Hits) << piece.Tile;
        EXPECT_EQ(Score() - score, piece.Score) << piece.Tile;
    }
}

TEST_F(ObstaclesTest, ABlasterTakesThemWhole)
{
    for (auto piece : Pieces) {
        Play(std::to_string(piece.Tile) + " 2\n3 4");
        // One call is enough whatever Hits says, even for the ring tower that takes four.
        PieceAt(0, 1).ExplodeByBlasterItem();
        EXPECT_EQ(TypeAt(0, 1), ItemType::None) << piece.Tile;
    }
}

TEST_F(ObstaclesTest, ABarrelGivesWhatItsGroupHolds)
{
    PlaySource(
        "name Test\nmoves 90\ngoal duckgoal 9\nstars 1 2 3\ngroup 1 drop=0 barrel=b:1 : 79*1\n"
        "board\n21 1 1\n2 3 2\n");
    Frames(3);
    // Two of the barrel's three hits, each in a frame of its own. The group beside it gives the
    // third.
    for (int i = 0; i < 2; ++i, Frames())
        Hit(0, 1);
    Tap(1, 1);
    ASSERT_EQ(TypeAt(0, 1), ItemType::Bomb);
    // The bomb is still growing in this frame; after Rest it has its full size.
    EXPECT_LT(PieceAt(0, 1).GetObject().LocalScale().x, 0.6f);
    EXPECT_EQ(Score(), 20);
    Rest();
    EXPECT_EQ(PieceAt(0, 1).GetObject().LocalScale().x, 1);
    Tap(0, 1);
    Rest();
    // The blast takes the bomb and the cubes at (0, 0) and (1, 0), and the one at (2, 0) is out of
    // reach.
    EXPECT_EQ(CountItems(), 1) << "all that the bomb reached";
}

TEST_F(ObstaclesTest, AnEggTakesTheColorOfTheFirstGroup)
{
    Play("3 3 2 2\n3 71 2 4\n2 4 3 3\n", "goal easteregggoal 1\n");
    Item& egg = PieceAt(1, 1);
    Tap(0, 2);  // touches it from two sides
    ASSERT_EQ(TypeAt(1, 1), ItemType::EasterEgg);
    // Both touches come from one blue group and cost a single layer. From then on just blue groups
    // can hurt the egg.
    EXPECT_EQ(egg.GetWeakColor(), MatchType::Blue);
    Rest();
    Tap(2, 1);
    Rest();
    ASSERT_EQ(TypeAt(1, 1), ItemType::EasterEgg) << "red doesn't hurt it any more";
    // This blue group is only diagonal to the egg, so it does no harm although the colour is
    // right.
    Tap(2, 0);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 1) << "it touches nothing there";
    Hit(1, 1);
    EXPECT_TRUE(Level().IsGoalsCompleted());
}

TEST_F(ObstaclesTest, ABlastColorsAnEggLikeACubeOfTheLevel)
{
    Play("71 2\n3 4");  // its group drops yellow cubes
    // A direct hit has no group to give a colour, so the egg takes one that the level drops.
    Hit(0, 1);
    EXPECT_EQ(PieceAt(0, 1).GetWeakColor(), MatchType::Yellow);
}

TEST_F(ObstaclesTest, AnEggThatWasFreedInThisFrameKeepsItsShell)
{
    Play("1 1 71\n3 4 2", "goal easteregggoal 1\n");
    // Stamps the egg as freed in the current frame, without needing a cage. The group then neither
    // takes a layer nor gives it a colour.
    PieceAt(2, 1).MasterItemExplode = engine::Clock::Frame();
    Tap(0, 1);
    EXPECT_EQ(PieceAt(2, 1).GetLayerCount(), 2);
    EXPECT_EQ(PieceAt(2, 1).GetWeakColor(), MatchType::None);
}

TEST_F(ObstaclesTest, TwoBlastsOfOneFrameBreakACoconut)
{
    Play("80 1 1\n3 4 2", "goal coconutgoal 1\n");
    Tap(1, 1);
    EXPECT_EQ(PieceAt(0, 1).GetLayerCount(), 2);
    // Unlike an egg or a stone, a coconut counts both hits of one frame. After the first, groups
    // can hurt it as well, which they could not before.
    Hit(0, 1);
    EXPECT_TRUE(PieceAt(0, 1).CanExplodeDueToExplodeInNeigbour(MatchType::Red));
    Hit(0, 1);
    EXPECT_TRUE(Level().IsGoalsCompleted());
}

TEST_F(ObstaclesTest, AnyGroupTakesThePouchOfAVase)
{
    Play("3 3 2 2\n4 36 1 4\n1 3 3 1\n", "goal vasegoal 1\n");
    Tap(0, 2);
    EXPECT_EQ(PieceAt(1, 1).GetLayerCount(), 2);
    // This blue group touches the vase from below right after the first one, and the vase keeps
    // its two layers. It also empties (1, 0), where the vase lands later.
    Tap(1, 0);
    EXPECT_EQ(PieceAt(1, 1).GetLayerCount(), 2) << "nor does another group beside it";
    Hit(1, 1);
    Rest();
    EXPECT_TRUE(PieceAt(1, 0).CanExplodeDueToExplodeInNeigbour(MatchType::Blue)) << "it has fallen";
}

TEST_F(ObstaclesTest, AGiftFallsOnceItIsUnwrappedAndHoneySticks)
{
    Play("47 95\n9 9\n1 1\n2 2", "goal giftgoal 1\ngoal honeygoal 1\n");
    Tap(0, 0);
    Rest();
    // Once the 2s are gone the honey drops onto the cubes at once, while the wrapped gift stays at
    // the top until a hit lets it fall.
    EXPECT_EQ(TypeAt(0, 3), ItemType::Gift);
    EXPECT_EQ(TypeAt(1, 1), ItemType::Honey);
    Hit(0, 3);
    Hit(1, 1);
    Rest();
    EXPECT_EQ(TypeAt(0, 1), ItemType::Gift);
    Tap(0, 0);
    EXPECT_TRUE(Level().IsGoalsCompleted()) << "the group below broke both";
}

TEST_F(ObstaclesTest, AFreePenguinFliesToItsGoal)
{
    Play("78 1\n3 2", "goal penguingoal 1\n");
    EXPECT_EQ(HitsToBreak(0, 1), 4);
    // The cell is already empty, but the goal counts the penguin only when its flight ends.
    EXPECT_EQ(Level().Goals[0].Count, 1) << "on its way";
    Seconds(3);
    EXPECT_TRUE(Level().IsGoalsCompleted());
}

}  // namespace
