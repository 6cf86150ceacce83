/*
 * Plays single moves on small boards and checks what they do to the counts, the score and the
 * moves that are left. Most tests tap a cell, let the board come to rest and read the level.
 * Several also compare the level's running count of each type with a fresh count of the pieces,
 * since the two must agree whenever the board rests. The last two cover touches on the screen and
 * the rings around a cell.
 */
#include "engine/drawing/Camera.h"
#include "game/board/grid/GridExtensions.h"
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
    EXPECT_THAT(Level().ToGoalToItemCounts, testing::Each(0));
    ExpectEachPieceCountedOnce();
    EXPECT_EQ(Level().MovesLeft(), 89);
}

// The goal falls by the yellow cubes that the tap reaches: the bomb takes 4, so 10 - 4 = 6 are
// left; a pair of the other colour takes none, so all 10 stay.
INSTANTIATE_TEST_SUITE_P(
    All, GoalRoadTest,
    testing::Values(Leaving{"FlyingToItsGoal", "1 1 2", 0, 8}, Leaving{"MergingIntoARocket", "1 1 1 1 1 2", 1, 5},
                    Leaving{"HitByARocket", "1 2 81 1 3", 2, 8}, Leaving{"HitByABomb", "1 2 1\n1 83 1", 1, 6},
                    Leaving{"TakenByABall", "1 84 1 2 1", 1, 7}, Leaving{"OfAnotherColour", "2 2 1", 0, 10}),
    [](const auto& road) { return std::string(road.param.name); });

TEST_F(TurnTest, APaintedCubeCountsAsItsNewColour)
{
    Play("1 2");
    dynamic_cast<ICanBePaint&>(*At(0, 0).CurrentItem()).Paint(MatchType::Red);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::SolidColor2)], 2);
    ExpectEachPieceCountedOnce();
}

TEST_F(TurnTest, AGroupHitsEachNeighbourOnceAndEarnsItsScore)
{
    Play("2 2 2 2\n1 1 1 2\n2 2 3 2");
    // Kept, because this one has a single layer and is destroyed by the hit, while its hits are
    // read afterwards.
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
    // Three cubes at 10 and the destroyed piece at 100; the layered one survives and pays nothing.
    EXPECT_EQ(Score(), 3 * 10 + 100);
    ExpectEachPieceCountedOnce();
}

TEST_F(TurnTest, BubblesPopWithCubesAndSpecialsOnly)
{
    Play("1+ 1+ 2+ 3", "goal bubblegoal 5\n");
    tests::Piece::Put(At(2, 0));
    Tap(0, 0);
    Rest();
    // The third bubble belongs to its cell, so it outlives both the cube that was replaced and the
    // piece that bursts there. Only the two over the tapped cubes pop: 5 - 2 = 3.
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
    // The stamp makes the cube look hit in the current frame; a frame later the same tap counts.
    At(2, 0).CurrentItem()->LatestExplode = engine::Clock::Frame();
    Tap(2, 0);  // hit in this very frame
    EXPECT_EQ(Level().MovesLeft(), 90);
    EXPECT_EQ(CountItems(), 4);
    Frames();
    Tap(2, 0);
    EXPECT_EQ(Level().MovesLeft(), 89);
}

TEST_F(TurnTest, ATouchIsATapOnlyWhenTheFingerLifts)
{
    Play("1 1 2 2 1 1");
    auto& camera = Object::Create("Camera").Add<engine::Camera>();
    CameraHelper::CurrentCamera = camera;
    auto place = [&](int x) { return camera.WorldToScreen(At(x, 0).GetFrozenPosition()); };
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
        Hold block = TapListener::Instance()->BlockTaps();
        touch(0, Input::Release);
        EXPECT_EQ(Level().MovesLeft(), 90);
    }
    // The same touch now costs a move, so the three before it were refused for how they ended or
    // for the block.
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
    // The rings add up to 80, all cells of the 9 by 9 board but the middle one. Rings that come
    // out empty stay in the list, so ten entries come back.
    EXPECT_THAT(sizes(4, 4), testing::ElementsAre(8, 12, 16, 24, 16, 4, 0, 0, 0, 0));
    std::vector<std::size_t> corner = sizes(0, 0);
    EXPECT_EQ(corner.front(), 3u);
    EXPECT_EQ(corner.back(), 8u);
}

}  // namespace
