/*
 * Checks the panel above the board: stars, goals with their check marks, the count of moves and
 * the glow for the last ones. Some tests use a panel of their own, made from the prefab, and feed
 * it through Show with a bare Level that has no board. The others play a real level and look at
 * the panel which the scene has built.
 */
#include "game/board/falls/FallManager.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/panel/top/LastMoves.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/playscreen/panel/top/ScoreBarStar.h"
#include "game/playscreen/panel/top/TopPanelGoalUI.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct TopPanelTest : tests::PlayScene {
    TopPanelTest() : panel(*MorvexTopPanel::Prefab.Instantiate().Get<MorvexTopPanel>()) {}
    // Counts the stars whose lit picture is active, each true adding 1.
    int LitStars() const
    {
        int lit = 0;
        for (const auto& star : panel.Stars)
            lit += star->WinStar->GetObject().IsActive();
        return lit;
    }
    /// A new attempt with these thresholds.
    void Show(std::vector<int> stars)
    {
        level = std::make_unique<game::Level>();
        level->Stars = std::move(stars);
        // Copied from the fixture, so a test fills goals before it calls Show.
        level->Goals = goals;
        panel.SceneReloadedSetups(*level);
    }
    MorvexTopPanel& panel;
    std::vector<Goal> goals;
    std::unique_ptr<game::Level> level;
};

TEST_F(TopPanelTest, StarsLightOneAStepAndTheRestWhenTheBarHasFilled)
{
    Show({10, 20, 1000});
    // Meets all three thresholds at once, yet the stars have to light one after the other.
    level->AddScore(1000);
    std::vector<int> lit;
    for (int frame = 0; frame < 30; ++frame) {
        Frames();
        // Notes the number only when it changes. Two stars lighting in the same frame would leave
        // a gap, and one going out would add a smaller number; both fail the check below.
        if (lit.empty() || lit.back() != LitStars()) lit.push_back(LitStars());
    }
    EXPECT_THAT(lit, testing::ElementsAre(1, 2, 3));

    Show({1000, 1000, 1000});
    // A new attempt starts with all stars dark, although three were lit in the last one.
    EXPECT_EQ(LitStars(), 0);
    level->AddScore(5000);
    Seconds(0.5);
    EXPECT_EQ(LitStars(), 3);
}

TEST_F(TopPanelTest, OddLevelsNeverBreakIt)
{
    for (const char* name : {"crategoal", "duckgoal", "jellygoal", "ufogoal", "bluecubegoal", "redcubegoal"})
        goals.push_back({name, 5});
    // Thresholds of zero, none at all and a single one, each together with six goals. None of
    // these may upset the panel.
    for (const std::vector<int>& thresholds : {std::vector<int>{0, 0, 0}, {}, {5}}) {
        Show(thresholds);
        for (const Goal& goal : goals)
            level->DecreaseGoal(goal.Type, false);
        level->AddScore(100);
        Seconds(0.5);
    }
    // This is the state after the last round: a score of 100 passes the single threshold of 5.
    EXPECT_EQ(LitStars(), 1);
}

TEST_F(TopPanelTest, TheCheckMarkWaitsForFlightsThatLandAndForgetsThoseThatDoNot)
{
    goals = {{"duckgoal", 1}, {"crategoal", 1}};
    Show({1});
    const Ref<Object>& check = panel.GoalUIList[0]->CheckImage;
    // Three flights are announced for a goal of one duck.
    for (int duck = 0; duck < 3; ++duck)
        level->IncreaseActiveCollectAnimationtCount(ItemType::Duck);
    // Two of them land. The goal is met, but 3 - 2 leaves one flight on its way, and the check
    // mark waits for it.
    level->DecreaseGoal(ItemType::Duck, true);
    level->DecreaseGoal(ItemType::Duck, true);
    Seconds(0.5);
    EXPECT_FALSE(check->IsActive());
    // The last flight is given up without landing. No flight is left to wait for, so the mark
    // appears.
    level->DropCollectAnimation(ItemType::Duck);
    Seconds(0.5);
    EXPECT_TRUE(check->IsActive());
    level->IncreaseGoal(ItemType::Duck);
    // Checked without letting a frame pass: the mark has to go at once when the goal grows again.
    EXPECT_FALSE(check->IsActive()) << "one more is needed after all";
}

TEST_F(TopPanelTest, AFlightThatIsCutShortGivesBackWhatItHeld)
{
    Play("name One\nmoves 5\ngoal duckgoal 1\nstars 1 2 3\ngroup 1 : 1*1 2*1\nboard\n1 1 2\n2 2 1\n1 2 2\n");
    game::Level& level = Level();
    auto& flight = *GenericCollectItem().Instantiate().Get<CollectAnimation>();
    // Sends off the one duck the level needs. While it flies, the board is locked and counts an
    // active animation.
    flight.Prepare(level, ItemType::Duck, {}, nullptr, level.CurrentGrid->At(0, 0)).StartAnimation();
    Frames(5);
    EXPECT_FALSE(CanBeTapped()) << "the last one needed is on its way";
    EXPECT_TRUE(FallManager::AreThereActiveAnimations());
    EXPECT_EQ(level.GetActiveCollectAnimationsCount(ItemType::Duck), 1);
    // Destroys the flight before it lands. It must release the board and both counts, or the level
    // would wait for it forever, and the goal must remain open.
    flight.GetObject().Destroy();
    Frames(2);
    EXPECT_TRUE(CanBeTapped());
    EXPECT_FALSE(FallManager::AreThereActiveAnimations());
    EXPECT_EQ(level.GetActiveCollectAnimationsCount(ItemType::Duck), 0);
    EXPECT_FALSE(level.IsGoalsCompleted());
}

TEST_F(TopPanelTest, TheHeartBeatsForTheLastMovesUntilTheLevelIsWon)
{
    Play("name Few\nmoves 6\ngoal redcubegoal 4\nstars 1 2 3\ngroup 1 : 1*1 3*1\nboard\n1 1 3\n2 2 3\n1 1 3\n2 2 3\n");
    const Ref<Object> glow = LevelBuilder::Instance().CurrentTopPanel->GetObject().Get<LastMoves>()->Glow->GetObject();
    // Six moves are still too many for the glow; the tap below leaves five, and it starts.
    EXPECT_FALSE(glow->IsActive());
    Tap(0, 0);
    Frames(2);
    EXPECT_TRUE(glow->IsActive());
    Seconds(2);
    ASSERT_FALSE(Level().IsWon());
    // The second move wins with four left. That few would keep the glow on, so it is the win that
    // has to end it.
    Tap(0, 1);
    ASSERT_TRUE(RunUntil([] { return Level().IsWon(); }, 10));
    Frames(2);
    EXPECT_FALSE(glow->IsActive()) << "with moves left, and while they are spent";
}

TEST_F(TopPanelTest, CountsFurtherMovesWhileThePlayerWatches)
{
    Play(Hopeless);
    LoseLevel();
    Press("Buy");
    const MorvexTopPanel& panel = *LevelBuilder::Instance().CurrentTopPanel;
    // Begins with the count at the moment of buying, then adds each new text. A jump straight from
    // 0 to 5 would reach the end but fail the comparison.
    std::vector<std::string> shown{panel.MovesLeftText->text};
    EXPECT_TRUE(RunUntil(
        [&] {
            if (panel.MovesLeftText->text != shown.back()) shown.push_back(panel.MovesLeftText->text);
            return shown.back() == "5";
        },
        5));
    EXPECT_THAT(shown, testing::ElementsAre("0", "1", "2", "3", "4", "5"));
}

}  // namespace
