/*
 * Plays the boosters on the bare board and checks what they clear, how long they hold up play,
 * what they cost and when they are refused. All tests go through the one manager that the fixture
 * adds: a click on an item arms it, a tap on a cell that takes it uses it, and the state goes from
 * InGamePlay to the armed one, to Busy and back. Ordinary taps are off until play goes on.
 */
#include "game/board/boosters/BoosterManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/cameras/CameraHelper.h"
#include "tests/level/Heard.h"
#include "tests/level/Piece.h"

using namespace game;

namespace {

using State = BoosterManager::BoosterState;
using InventoryItemType::Anvil, InventoryItemType::BoxingGlove, InventoryItemType::Dice, InventoryItemType::Hammer;

struct BoosterTest : tests::Board {
    BoosterTest()
    {
        // Two of each, so that a spent booster (1 left) can be told from one that was kept (2
        // left).
        for (auto item : {Hammer, Anvil, BoxingGlove, Dice})
            InventoryHelper::Instance().SetItemAmount(item, 2, Sync::WithNext);
        CameraHelper::Bottom = {0, -8};
        CameraHelper::Left = {-4.75f, 0};
        CameraHelper::Right = {4.75f, 0};
        Object::Create("Boosters").Add<BoosterManager>();
    }
    tests::Heard heard;
    static BoosterManager& Boosters() { return BoosterManager::Instance(); }
    static int Owned(InventoryItemType item) { return InventoryHelper::Instance().GetItemAmount(item); }
    // The tap goes straight to the manager and not through the board as Tap does, because the
    // ordinary listener is off while a booster is armed. A failed ASSERT leaves only this helper,
    // and the test goes on.
    static void Use(InventoryItemType item, State armed, int x, int y)
    {
        Boosters().ItemClicked(item, armed);
        ASSERT_EQ(Boosters().State(), armed);
        EXPECT_FALSE(TapListener::Instance()->IsRunning());
        Boosters().CellTapped(At(x, y));
    }
    // No two neighbours are alike in these 16 pieces, so there is no group at first and only a
    // booster takes pieces away.
    static constexpr const char* Rows = "1 2 3 1\n2 3 1 2\n3 1 2 3\n1 2 3 1";
};

struct Tool {
    const char* name;
    InventoryItemType item;
    State armed;
    // Of the 16 pieces. The hammer takes one; the anvil takes the column of four except the tough
    // piece in it, 16 - 3 = 13; the glove takes the row of four, 16 - 4 = 12; the dice take none.
    int left;
    double seconds;  ///< until play goes on
};
struct ToolTest : BoosterTest, testing::WithParamInterface<Tool> {};

TEST_P(ToolTest, TakesATurnButNoMove)
{
    const Tool& tool = GetParam();
    Play(Rows);
    auto& tough = tests::Piece::Put(At(1, 2));
    tough.layers = 3;
    Use(tool.item, tool.armed, 1, 1);
    EXPECT_EQ(Boosters().State(), State::Busy);
    Boosters().ItemClicked(Hammer, State::InHammer);
    EXPECT_FALSE(Boosters().ShouldCancellSelectedItem());
    EXPECT_EQ(Boosters().State(), State::Busy) << "nothing comes between";
    double start = engine::Clock::Time();
    ASSERT_TRUE(RunUntil([] { return Boosters().State() == State::InGamePlay; }, 10));
    EXPECT_NEAR(engine::Clock::Time() - start, tool.seconds, 0.1);
    HintManager::Instance().DisableHints();
    Rest();
    EXPECT_EQ(CountItems(), tool.left);
    EXPECT_EQ(tough.hits, tool.item == Anvil) << "one hit for each booster that reaches it";
    EXPECT_EQ(tough.ToBeExplodedBy, ExplodeReason::None) << "who survives forgets the blow";
    EXPECT_EQ(Owned(tool.item), 1);
    EXPECT_THAT(heard.boosters, testing::ElementsAre(tool.name));
    EXPECT_EQ(Level().MovesLeft(), 90);
    EXPECT_EQ(Level().TurnNo(), 1);
    EXPECT_TRUE(TapListener::Instance()->IsRunning());
    EXPECT_FALSE(BoosterTapListener::Instance()->IsRunning());
}

INSTANTIATE_TEST_SUITE_P(All, ToolTest,
                         testing::Values(Tool{"Hammer", Hammer, State::InHammer, 15, 2},
                                         Tool{"Anvil", Anvil, State::InAnvil, 13, 1.35},
                                         Tool{"BoxingGlove", BoxingGlove, State::InBoxingGlove, 12, 1.5},
                                         Tool{"Dice", Dice, State::InShuffle, 16, 0.9}),
                         [](const auto& tool) { return std::string(tool.param.name); });

TEST_F(BoosterTest, StaysArmedUntilACellTakesIt)
{
    Play("1 81 9 .");
    Boosters().ItemClicked(Hammer, State::InHammer);
    for (int x : {1, 2, 3})
        Boosters().CellTapped(At(x, 0));
    EXPECT_EQ(Boosters().State(), State::InHammer);
    Boosters().ItemClicked(Hammer, State::InHammer);
    EXPECT_EQ(Boosters().State(), State::InGamePlay) << "the armed button disarms";
    Boosters().ItemClicked(Anvil, State::InAnvil);
    EXPECT_TRUE(Boosters().ShouldCancellSelectedItem()) << "so does the back key";
    EXPECT_EQ(Owned(Hammer) + Owned(Anvil), 4);
}

TEST_F(BoosterTest, DiceThatCannotHelpAreKept)
{
    // Three different colours cannot make a pair in any order, so the dice are neither spent nor
    // reported.
    Play("1 2 3");
    Use(Dice, State::InShuffle, 0, 0);
    Rest();
    EXPECT_EQ(Owned(Dice), 2);
    EXPECT_THAT(heard.boosters, testing::IsEmpty());
    EXPECT_EQ(Boosters().State(), State::InGamePlay);
}

TEST_F(BoosterTest, NotWhileThePiecesMoveOrAllIsDecided)
{
    Play("1 1 2 2", "goal yellowcubegoal 2\n");
    // A click that is accepted leaves the hammer armed, and the next click would then disarm it
    // and look like a refusal. So the one accepted case must come last.
    auto refused = [&] {
        Boosters().ItemClicked(Hammer, State::InHammer);
        return Boosters().State() == State::InGamePlay;
    };
    {
        Hold falls = FallManager::BlockFalls();
        EXPECT_TRUE(refused());
    }
    int moves = std::exchange(Level().MaximumMovesAllowed, 0);
    EXPECT_TRUE(refused());
    Level().MaximumMovesAllowed = moves;
    // Both cubes the goal asks for are booked as on their way, so nothing is left to play for.
    Level().ToGoalToItemCounts[int(ItemType::SolidColor1)] = 2;
    EXPECT_TRUE(refused());
    Level().ToGoalToItemCounts[int(ItemType::SolidColor1)] = 0;
    EXPECT_FALSE(refused());
}

TEST_F(BoosterTest, ARetryTakesTheBoardBack)
{
    Play(Rows);
    LevelBuilder::Instance().LevelBuilt.Listen(Boosters(), &BoosterManager::SceneReloadedSetups);
    // Before the tap, in the middle of the anvil's 1.35 seconds, and after them. Only two rounds
    // tap, which the stock of two covers.
    for (double moment : {0.0, 0.5, 1.5}) {
        Boosters().ItemClicked(Anvil, State::InAnvil);
        if (moment > 0) Boosters().CellTapped(At(1, 1));
        Seconds(moment);
        // It turns empty once the old attempt is gone, which tells that the retry has replaced the
        // level.
        Ref<Attempt> old = Level().Attempt;
        LevelBuilder::Instance().RetryLevel();
        ASSERT_TRUE(RunUntil([&] { return !old; }, 10));
        HintManager::Instance().DisableHints();
        EXPECT_EQ(Boosters().State(), State::InGamePlay);
        EXPECT_TRUE(TapListener::Instance()->IsRunning());
        Rest();
        EXPECT_EQ(CountItems(), 16);
    }
}

}  // namespace
