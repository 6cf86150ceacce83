/*
 * Checks the controllers that choose cells and pieces for others: collectors, bubbles, generators
 * and fireworks. Most of the choices are random, so the tests draw until a group of equal rank is
 * used up and compare it without regard to order. What was drawn once is held back for a while,
 * which is why frames pass before the next round of draws. The controllers are reached through
 * Instance after Play has built the board. Pieces and collectors made here let a test set a single
 * property, such as room or layers.
 */
#include "game/board/controllers/BubbleController.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/controllers/FireworksController.h"
#include "game/board/controllers/ItemGeneratorController.h"
#include "tests/level/Piece.h"

using namespace game;

namespace {

struct ControllersTest : tests::Board {};

class Collector : public tests::Piece, public ICollector {
public:
    Collector(MatchType color, int order) : Piece(ItemType::Blaster), color(color), order(order) {}
    MatchType CollectedColor() const override { return color; }
    int CollectOrder() const override { return order; }
    bool IsAvailable() const override { return available; }
    // Only counts, so a test can tell which of two collectors was chosen.
    void StartCollecting(Item&, Cell*, bool) override { ++collected; }

    bool available = true;
    int collected = 0;

private:
    MatchType color;
    int order;
};

TEST_F(ControllersTest, FullCollectorsLaunchInTheirTurn)
{
    CollectorItems blasters;
    EXPECT_EQ(blasters.NextExplodeId(), -1);
    // The second 4 is dropped because that id is already waiting, and it keeps its first place: 4,
    // 2, 7.
    for (int id : {4, 2, 4, 7})
        blasters.AddToQueue(id);
    EXPECT_EQ(blasters.WaitingToLaunchCount(), 3);
    for (int id : {4, 2, 7}) {
        // Asking does not take the id out of the queue, so RemoveNextLaunchItem has to follow. An
        // empty queue answers -1.
        EXPECT_EQ(blasters.NextExplodeId(), id);
        blasters.RemoveNextLaunchItem();
    }
    EXPECT_EQ(blasters.WaitingToLaunchCount(), 0);
}

TEST_F(ControllersTest, CubesFlyToTheFirstCollectorThatHasRoom)
{
    Play("1 1 2 2 3 3", "goal yellowcubegoal 1\n");
    auto& blasters = CollectorItemsController::Instance().GetBlasters();
    auto& first = Make<Collector>(MatchType::Red, 1);
    auto& second = Make<Collector>(MatchType::Red, 2);
    // Registered in reverse, so that the result can only come from CollectOrder and not from the
    // order of registration.
    blasters.Register(second);
    blasters.Register(first);
    Tap(2, 0);
    Rest();
    EXPECT_EQ(first.collected, 2);
    Tap(4, 0);
    Rest();
    EXPECT_EQ(first.collected + second.collected, 2) << "nobody collects blue";
    first.available = false;
    EXPECT_EQ(blasters.GetActiveItem(MatchType::Red), &second);
    second.available = false;
    EXPECT_EQ(blasters.GetActiveItem(MatchType::Red), &second) << "the last one stays";
    blasters.UnRegister(second);
    // With the second one gone only the first is left, and it has no room.
    EXPECT_FALSE(CollectorItemsController::Instance().CanBeCollected(MatchType::Red));
}

TEST_F(ControllersTest, BubblesFindFreeCellsOnce)
{
    Play("1 1+ 1 1 1 9");
    // Three cells are ruled out, each for its own reason: (1, 0) has a bubble, the piece at (2, 0)
    // refuses one, and (3, 0) is only reserved. The count of 2 includes the reserved one.
    tests::Piece::Put(At(2, 0)).takesBubble = false;
    At(3, 0).AddBubble(true);
    auto& bubbles = BubbleController::Instance();
    EXPECT_EQ(bubbles.BubbleCount(), 2);
    // The second round shows that cells given out in one frame are free again in the next. The
    // empty cell at (5, 0) is as good as a filled one.
    for (int frame = 0; frame < 2; ++frame, Frames()) {
        std::vector<Cell*> cells{bubbles.GetRandomCell(), bubbles.GetRandomCell(), bubbles.GetRandomCell()};
        EXPECT_THAT(cells, testing::UnorderedElementsAre(&At(0, 0), &At(4, 0), &At(5, 0)));
        EXPECT_EQ(bubbles.GetRandomCell(), nullptr);
    }
    At(3, 0).ApplyReservedBubble();
    EXPECT_TRUE(At(3, 0).HasBubble);
}

TEST_F(ControllersTest, GeneratorsThrowAtRestingCubesFirst)
{
    Play("9 6 81 2\n1 1 1 2");  // the top row is where new pieces enter
    auto& generators = ItemGeneratorController::Instance();
    // A piece that is about to be exploded must not be chosen, so (0, 0) is missing from the
    // results below.
    At(0, 0).CurrentItem()->ToBeExplodedBy = ExplodeReason::Disco;
    At(3, 0).CurrentItem()->IsFalling = true;
    Seconds(0.5);
    std::vector<Cell*> settled{generators.GetRandomCell(), generators.GetRandomCell()};
    EXPECT_THAT(settled, testing::UnorderedElementsAre(&At(1, 0), &At(2, 0)));
    std::vector<Cell*> moving{generators.GetRandomCell(), generators.GetRandomCell()};
    // The cube at (3, 1) does not fall, but it stands in the entry row and so ranks with the
    // falling one.
    EXPECT_THAT(moving, testing::UnorderedElementsAre(&At(3, 0), &At(3, 1)));
    EXPECT_EQ(generators.GetRandomCell(), &At(0, 1)) << "the empty one comes last";
    // The two other pieces of the top row are not offered at all. The cells drawn so far stay
    // taken until some frames later.
    EXPECT_EQ(generators.GetRandomCell(), nullptr);
    Frames(11);
    EXPECT_NE(generators.GetRandomCell(), nullptr);
}

TEST_F(ControllersTest, AThrownPieceTakesTheCellItWasPromised)
{
    Play("1 1 2\n3 3 2", "goal redcubegoal 2\ngoal yellowcubegoal 3\n");
    Cell& cell = At(0, 0);
    cell.ReserveForItem(ItemType::Bomb);
    // The first promise stands: the cell turns into a bomb, not a rocket. Until it is kept nothing
    // can fall in.
    cell.ReserveForItem(ItemType::Rocket);
    EXPECT_FALSE(cell.CanItemsFallInside());
    tests::Piece::Put(cell, ItemType::SolidColor2);
    cell.ApplyReservedItem();
    EXPECT_TRUE(cell.CanItemsFallInside());
    EXPECT_EQ(TypeAt(0, 0), ItemType::Bomb);
    EXPECT_EQ(Level().GetGoalFromItemType(ItemType::SolidColor2)->Count, 1) << "what stood there counts";
    // The promise is used up, so a second call neither replaces the bomb nor counts anything.
    cell.ApplyReservedItem();
    EXPECT_EQ(Level().GetGoalFromItemType(ItemType::SolidColor2)->Count, 1);
}

TEST_F(ControllersTest, FireworksSpreadOverTheirTargets)
{
    Play("1 1+ 2 1");
    auto& fireworks = FireworksController::Instance();
    fireworks.SetGrid(*Level().CurrentGrid);
    auto& layered = tests::Piece::Put(At(3, 0));
    // One rocket for each layer: the piece is a target twice. With the cube in the bubble that
    // makes the first three, and the two plain cubes come after them.
    layered.layers = 2;
    std::vector<Item*> targets;
    while (Item* item = fireworks.GetRandomTargetItem())
        targets.push_back(item);
    // An assertion, because the iterators below need at least three elements.
    ASSERT_EQ(targets.size(), 5u);
    std::vector<Item*> first(targets.begin(), targets.begin() + 3), rest(targets.begin() + 3, targets.end());
    EXPECT_THAT(first, testing::UnorderedElementsAre(&layered, &layered, At(1, 0).CurrentItem()));
    EXPECT_THAT(rest, testing::UnorderedElementsAre(At(0, 0).CurrentItem(), At(2, 0).CurrentItem()));
    // The hit frees one of the two places that were promised to it, so it can be drawn again.
    layered.HitByFireworks();
    Frames();
    EXPECT_EQ(fireworks.GetRandomTargetItem(), &layered);
}

TEST_F(ControllersTest, WhatStandsBelowAToyIsWorthMore)
{
    Play("1\n2\n1");
    FireworksController::Instance().RegisterToy(tests::Piece::Put(At(0, 1)));
    EXPECT_TRUE(FireworksController::IsUnderToy(At(0, 0)));
    EXPECT_FALSE(FireworksController::IsUnderToy(At(0, 2)));
    // The lower number is the better rank.
    EXPECT_LT(At(0, 0).CurrentItem()->GetFireworksPriority(), At(0, 2).CurrentItem()->GetFireworksPriority());
}

TEST_F(ControllersTest, BothColumnsBelowAGiantDuckAreWorthARocket)
{
    Play("9 9 3\n121 9 3\n1 2 3");
    // The duck covers columns 0 and 1 although the text names it only in column 0.
    for (int x : {0, 1, 2})
        EXPECT_EQ(FireworksController::IsUnderToy(At(x, 0)), x < 2) << x;
}

}  // namespace
