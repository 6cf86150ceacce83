/*
 * Checks pieces that travel outside the normal fall: collected ones that fly to their goal, and a
 * ufo that changes places with the piece above it. Send starts a flight from a cell without
 * removing the piece there, so the board stays as it was. The level counts a flight as on its way
 * at once, and lowers the goal when it arrives. In a swap, too, the cells change first and the
 * pictures follow. The tests therefore look once shortly after the start and once at the end.
 */
#include "game/board/controllers/UfoController.h"
#include "game/board/falls/FallManager.h"
#include "game/playscreen/animations/SwapAnimation.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/shell/pools/ObjectPool.h"
#include "tests/level/Piece.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct FlightTest : tests::PlayScene {
    void PlayFor(const std::string& goal)
    {
        // The goal under test needs 3, so two flights leave it open. The yellow goal is a second
        // target for flights.
        Play("name Flights\nmoves 9\ngoal " + goal +
             " 3\ngoal yellowcubegoal 9\nstars 1 2 3\ngroup 1 : 1*1 2*1\nboard\n1 1 2 1 2\n2 2 1 1 2\n1 2 2 1 1\n");
    }
    static Cell& At(int x, int y) { return *Level().CurrentGrid->At(x, y); }
    static CollectAnimation& Send(ItemType type, int x, int y)
    {
        // Flights come from a pool. The reference stays usable after the arrival, because the
        // object is switched off and not destroyed.
        auto& flight = ObjectPool::Spawn<CollectAnimation>(GenericCollectItem(), At(x, y).GetFrozenPosition());
        flight.Prepare(Level(), type, {}, nullptr, &At(x, y)).StartAnimation();
        return flight;
    }
};

TEST_F(FlightTest, AGroupLeavesColumnByColumnFromTheSideOfItsGoal)
{
    PlayFor("duckgoal");
    auto& lowest = Send(ItemType::Duck, 1, 1);
    auto& above = Send(ItemType::Duck, 1, 2);
    auto& far = Send(ItemType::Duck, 4, 0);
    auto& other = Send(ItemType::SolidColor1, 4, 2);
    Vec3 goal = lowest.TargetPosition;
    // Which side starts depends on where the goal is on the screen, so the test works it out from
    // the distances.
    bool fromLeft = (At(1, 1).GetFrozenPosition() - goal).Length() <= (At(4, 0).GetFrozenPosition() - goal).Length();
    // The delays are read one frame after all four flights have started.
    Frames();
    // XDelay counts columns of the board, empty ones included: from column 1 to column 4 it is 3.
    EXPECT_EQ(lowest.XDelay, fromLeft ? 0 : 3);
    EXPECT_EQ(far.XDelay, fromLeft ? 3 : 0);
    EXPECT_EQ(lowest.YDelay, 0);
    // YDelay counts from the lowest piece of the group in that column, not from the floor, so the
    // piece in row 1 has 0 and the one in row 2 has 1.
    EXPECT_EQ(above.YDelay, 1);
    EXPECT_EQ(far.YDelay, 0);
    EXPECT_EQ(other.XDelay + other.YDelay, 0) << "it flies to another goal";
}

TEST_F(FlightTest, EveryKindArrivesAndLeavesNothingBehind)
{
    struct {
        const char* goal;
        ItemType type;
    } kinds[] = {
        {"bluecubegoal", ItemType::SolidColor3}, {"duckgoal", ItemType::Duck}, {"carrotgoal", ItemType::Carrot},
        {"penguingoal", ItemType::Penguin},      {"birdgoal", ItemType::Bird}, {"ufogoal", ItemType::Ufo}};
    for (auto& [goal, type] : kinds) {
        SCOPED_TRACE(goal);
        PlayFor(goal);
        CollectAnimation& flight = Send(type, 0, 0);
        Send(type, 3, 2);
        EXPECT_EQ(Level().ToGoalToItemCounts[int(type)], 2);
        // Two of the three have arrived. The count falls at the arrival, not when the flight is
        // sent.
        ASSERT_TRUE(RunUntil([&] { return Level().GetGoalFromItemType(type)->Count == 1; }, 5));
        ASSERT_TRUE(RunUntil([] { return !FallManager::AreThereActiveAnimations(); }, 2));
        EXPECT_EQ(Level().ToGoalToItemCounts[int(type)], 0);
        EXPECT_EQ(Level().GetActiveCollectAnimationsCount(type), 0);
        // The object goes back to the pool, so what the flight changed has to be put back:
        // visibility, scale and rotation.
        EXPECT_FALSE(flight.GetObject().IsActive());
        EXPECT_TRUE(flight.CollectSpriteRenderer->IsEnabled()) << "the next piece can be seen";
        EXPECT_EQ(flight.GetObject().LocalScale().x, 1);
        EXPECT_EQ(flight.GetObject().LocalRotation(), 0);
    }
}

TEST_F(FlightTest, TheLastBirdNeededClearsTheirHouses)
{
    PlayFor("birdgoal");
    for (int x : {0, 4})
        tests::Piece::Put(At(x, 0), ItemType::BirdHouse).falls = false;
    for (int bird = 1; bird <= 3; ++bird) {
        Send(ItemType::Bird, 0, 0);
        Frames(3);
        // The goal needs three birds. The houses stay for the first two and are gone within three
        // frames of the third.
        EXPECT_EQ(Level().ItemCounts[int(ItemType::BirdHouse)], bird < 3 ? 2 : 0) << bird;
    }
}

class Ufo : public tests::Piece, public IUfo {
public:
    Ufo() : Piece(ItemType::Ufo) {}
    bool TrySwap() override
    {
        // Swaps once and refuses from then on, so that the ufo stays where the test expects it.
        if (!std::exchange(due, false)) return false;
        auto& swap = GetObject().Add<SwapAnimation>();
        // The ufo and the callback are set before Swap starts. The cell above must exist and hold
        // an item, since both are used unchecked.
        swap.CurrentUfoItem = this;
        swap.OnComplete = [this] { arrived = true; };
        swap.Swap(*CurrentCell()->JustAboveCell->CurrentItem());
        return true;
    }
    void TryFall() override {}
    void PlaySwapAnimation() override {}

    bool due = true, arrived = false;
};

TEST_F(FlightTest, AUfoChangesPlacesWithWhatIsAboveIt)
{
    PlayFor("ufogoal");
    Item& above = *At(2, 1).CurrentItem();
    // No frame passes until the ufo is in the cell, so the cubes above cannot drop into the gap.
    At(2, 0).CurrentItem()->RemoveSelf();
    Ufo& ufo = Object::Create("Ufo", LevelBuilder::Instance().ItemContainer.Get()).Add<Ufo>();
    At(2, 0).SetCurrentItem(&ufo);
    ufo.GetObject().SetPosition(At(2, 0).GetFrozenPosition());
    // Comes last, because TrySwap needs the ufo to have a cell already.
    UfoController::Instance().RegisterUfoItem(ufo);
    Frames(3);
    EXPECT_EQ(At(2, 1).CurrentItem(), &ufo) << "the board knows at once";
    EXPECT_EQ(At(2, 0).CurrentItem(), &above);
    // Both cells are closed during the swap, or another piece could fall into one of them.
    EXPECT_FALSE(At(2, 0).CanItemsFallInside() || At(2, 1).CanItemsFallInside());
    Seconds(0.45);
    EXPECT_TRUE(ufo.arrived);
    EXPECT_TRUE(At(2, 0).CanItemsFallInside() && At(2, 1).CanItemsFallInside());
    EXPECT_EQ(ufo.GetObject().Position().y, At(2, 1).GetFrozenPosition().y);
    EXPECT_EQ(above.GetObject().Position().y, At(2, 0).GetFrozenPosition().y);
}

}  // namespace
