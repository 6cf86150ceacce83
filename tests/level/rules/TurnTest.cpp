/*
 * Checks what a single turn does: which touches count as moves, what a match hits and earns, how
 * goals and counters follow, and when jelly spreads. Most boards are one to three rows played with
 * Tap and Rest. Where a hit has to be observed, a tests::Piece is put into a cell and records it.
 * ExpectEachPieceCountedOnce recounts the grid and compares it with the counts that the level
 * keeps up to date by itself, so it can be called whenever the board is at rest.
 */
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "game/board/grid/GridExtensions.h"
#include "game/items/obstacles/IJelly.h"
#include "game/shell/cameras/CameraHelper.h"
#include "tests/level/Piece.h"

using namespace game;

namespace {

struct TurnTest : tests::Board {
    static void ExpectEachPieceCountedOnce()
    {
        std::array<int, ItemTypeCount> there{};
        for (Cell* cell : Level().CurrentGrid->WalkOnExistings())
            if (cell->HasItem()) ++there[int(cell->CurrentItem()->GetItemType())];
        // Comparing type by type also catches a piece booked under the wrong type, which a mere
        // total would miss.
        EXPECT_EQ(there, Level().ItemCounts);
    }
};

struct Leaving {
    const char* name;
    const char* rows;
    int tapX;
    int left;  ///< of ten yellow cubes asked for
};
struct GoalRoadTest : TurnTest, testing::WithParamInterface<Leaving> {};

TEST_P(GoalRoadTest, CountsEachCubeOnce)
{
    Play(GetParam().rows, "goal yellowcubegoal 10\n");
    ExpectEachPieceCountedOnce();
    Tap(GetParam().tapX, 0);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, GetParam().left);
    // Nothing may still be booked as on its way to a goal once the board is at rest.
    EXPECT_THAT(Level().ToGoalToItemCounts, testing::Each(0));
    ExpectEachPieceCountedOnce();
    EXPECT_EQ(Level().MovesLeft(), 89);
}

// Tile 1 is the yellow cube, and each one that goes counts once, whatever took it. The bomb's
// board has four of them, so 10 - 4 = 6 are left; the ball takes three, which leaves 7. A match of
// another colour changes nothing.
INSTANTIATE_TEST_SUITE_P(
    All, GoalRoadTest,
    testing::Values(Leaving{"FlyingToItsGoal", "1 1 2", 0, 8}, Leaving{"MergingIntoARocket", "1 1 1 1 1 2", 1, 5},
                    Leaving{"HitByARocket", "1 2 81 1 3", 2, 8}, Leaving{"HitByABomb", "1 2 1\n1 83 1", 1, 6},
                    Leaving{"TakenByABall", "1 84 1 2 1", 1, 7}, Leaving{"OfAnotherColour", "2 2 1", 0, 10}),
    [](const auto& road) { return std::string(road.param.name); });

TEST_F(TurnTest, APaintedCubeCountsAsItsNewColour)
{
    Play("1 2");
    // Painting must take the cube off its old colour's count and add it to the new one, where it
    // joins the cube that was already red.
    dynamic_cast<ICanBePaint&>(*At(0, 0).CurrentItem()).Paint(MatchType::Red);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::SolidColor2)], 2);
    ExpectEachPieceCountedOnce();
}

TEST_F(TurnTest, AGroupHitsEachNeighbourOnceAndEarnsItsScore)
{
    Play("2 2 2 2\n1 1 1 2\n2 2 3 2");
    // This piece is read after the hit that may take it off the board, so it is held by Kept. The
    // other two stay there, and plain references are enough.
    Kept<tests::Piece> between = tests::Piece::Put(At(1, 2));
    auto& layered = tests::Piece::Put(At(0, 0));
    layered.layers = 2;
    auto& deaf = tests::Piece::Put(At(2, 0));
    deaf.breaksWithNeighbours = false;
    Tap(0, 1);
    Rest();
    EXPECT_EQ(between->hits, 1);
    EXPECT_EQ(layered.hits, 1);
    EXPECT_EQ(layered.layers, 1);
    EXPECT_TRUE(layered.IsAlive());
    EXPECT_EQ(deaf.hits, 0);
    // Ten for each of the three cubes and 100 for the group make 130; the hit pieces add nothing.
    EXPECT_EQ(Score(), 3 * 10 + 100);
    ExpectEachPieceCountedOnce();
}

TEST_F(TurnTest, BubblesPopWithCubesAndSpecialsOnly)
{
    Play("1+ 1+ 2+ 3", "goal bubblegoal 5\n");
    // This piece stands next to the pair and on the third bubble. Being hit by a neighbour must
    // not pop it, so the goal falls only from 5 to 3.
    tests::Piece::Put(At(2, 0));
    Tap(0, 0);
    Rest();
    EXPECT_EQ(Level().Goals[0].Count, 3);
    EXPECT_EQ(Score(), 2 * (10 + 500) + 100);
    EXPECT_FALSE(At(0, 0).HasBubble);
    EXPECT_TRUE(At(2, 0).HasBubble);
}

TEST_F(TurnTest, WrongMovesCostNothing)
{
    Play("1 2 1 1");
    Tap(0, 0);  // alone
    Level().CurrentGrid->UserPerfomedTouchOnCell(nullptr);
    At(2, 0).CurrentItem()->LatestExplode = engine::Clock::Frame();
    Tap(2, 0);  // hit in this very frame
    EXPECT_EQ(Level().MovesLeft(), 90);
    EXPECT_EQ(CountItems(), 4);
    // Only the frame of the hit is closed to taps: one frame later the same pair can be played.
    Frames();
    Tap(2, 0);
    EXPECT_EQ(Level().MovesLeft(), 89);
}

class JellyPiece : public tests::Piece, public IJelly {
public:
    JellyPiece() : Piece(ItemType::Jelly) {}
    // Notes the target and leaves the cell as it is, so that Spread can be called again and again
    // on the same board.
    void PlayJellySpread(Cell& target) override { spread.push_back(&target); }
    std::vector<Cell*> spread;
};

TEST_F(TurnTest, JellySpreadsAfterATurnThatHitNone)
{
    // The jelly will stand at (1, 1), with the rocket at its left, tile 9 at its right and a cube
    // below. There is a choice without the rocket, so the rocket must not be taken.
    Play("81 1 9 1\n3 3 3 3", "goal jellygoal 0\ngoal redcubegoal 5\n");
    auto& jelly = Make<JellyPiece>();
    At(1, 1).SetCurrentItem(&jelly);
    JellyManager& manager = Level().JellyItemManager;
    Level().IncreaseTurnNo();
    manager.Add(jelly);
    // The goal starts at 0 and grows with each jelly added, so it follows what is on the board.
    EXPECT_EQ(Level().GetGoalFromItemType(ItemType::Jelly)->Count, 1);
    for (int i = 0; i < 20; ++i)
        manager.Spread();
    EXPECT_THAT(jelly.spread, testing::Each(testing::AnyOf(&At(1, 0), &At(2, 1)))) << "specials are its last choice";

    jelly.spread.clear();
    // A jelly hit in this turn holds back the spreading until the turn number rises.
    manager.InformJellyExplode();
    manager.Spread();
    EXPECT_THAT(jelly.spread, testing::IsEmpty());
    Level().IncreaseTurnNo();  // with the same moves left
    manager.Spread();
    EXPECT_EQ(jelly.spread.size(), 1u);

    // Waits are counted: two of them need two ends. The Spread asked for in between is not lost
    // but made up for by the last end.
    manager.WaitSpecialItem();
    manager.WaitSpecialItem();
    manager.Spread();
    manager.SpecialItemEnded(false);
    EXPECT_EQ(jelly.spread.size(), 1u) << "specials still act";
    manager.SpecialItemEnded(false);
    EXPECT_EQ(jelly.spread.size(), 2u);
    manager.Spread();
    EXPECT_EQ(jelly.spread.size(), 2u) << "once a turn is enough";
}

TEST_F(TurnTest, ATouchIsATapOnlyWhenTheFingerLifts)
{
    Play("1 1 2 2 1 1");
    // These touches go through Input in screen pixels, so a camera is needed to turn a cell's
    // place into them.
    auto& camera = Object::Create("Camera").Add<engine::Camera>();
    CameraHelper::CurrentCamera = camera;
    auto place = [&](int x) { return camera.WorldToScreen(At(x, 0).GetFrozenPosition()); };
    // The finger stays down for three frames before it lifts, so a tap taken on the press would
    // already show. As a plain function pointer, end accepts Input::Release itself or a lambda
    // without captures.
    auto touch = [&](int x, void (*end)(engine::Vec2)) {
        Input::Press(place(x));
        Frames(3);
        end(place(x));
        Frames(3);
    };
    touch(0, [](engine::Vec2) { Input::Cancel(); });
    EXPECT_EQ(Level().MovesLeft(), 90);
    touch(0, [](engine::Vec2 pixels) {
        TapListener::Instance()->WaitFirstUntap = true;
        Input::Release(pixels);
    });
    EXPECT_EQ(Level().MovesLeft(), 90) << "the touch that closed the settings";
    {
        // The block lasts as long as this object, so the braces lift it before the last touch.
        Hold block = TapListener::Instance()->BlockTaps();
        touch(0, Input::Release);
        EXPECT_EQ(Level().MovesLeft(), 90);
    }
    touch(0, Input::Release);
    EXPECT_EQ(Level().MovesLeft(), 89);
}

TEST_F(TurnTest, RingsGoFromTheInsideOut)
{
    std::string rows;
    for (int i = 0; i < 9; ++i)
        rows += "9 9 9 9 9 9 9 9 9\n";
    Play(rows);
    auto sizes = [&](int x, int y) {
        std::vector<std::size_t> counts;
        for (auto& ring : GridExtensions::GetCircles(*Level().CurrentGrid, At(x, y)))
            counts.push_back(ring.size());
        return counts;
    };
    // The centre belongs to no ring: the sizes add up to 80 of 81 cells. There are ten rings in
    // any case, and those that lie wholly off the board are empty.
    EXPECT_THAT(sizes(4, 4), testing::ElementsAre(8, 12, 16, 24, 16, 4, 0, 0, 0, 0));
    std::vector<std::size_t> corner = sizes(0, 0);
    // Of the eight cells around a corner only three exist.
    EXPECT_EQ(corner.front(), 3u);
    EXPECT_EQ(corner.back(), 8u);
}

}  // namespace
