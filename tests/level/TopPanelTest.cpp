/*
 * Drives the top panel of the level screen: the stars of its score bar, its goal slots and the
 * collect animations that fly to them. The first three tests use a panel made from its prefab and
 * a level of their own, handed over with SceneReloadedSetups before stars or flights are set. The
 * last one loads the level scene and uses the panel found there.
 */
#include "game/board/falls/FallManager.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/panel/MorvexTopPanel.h"
#include "game/playscreen/panel/ScoreBarStar.h"
#include "game/playscreen/panel/TopPanelGoalUI.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct TopPanelTest : tests::PlayScene {
    TopPanelTest() : panel(*MorvexTopPanel::Prefab.Instantiate().Get<MorvexTopPanel>()) {}
    int LitStars() const
    {
        int lit = 0;
        for (const auto& star : panel.Stars)
            lit += star->WinStar->GetObject().IsActive();
        return lit;
    }
    MorvexTopPanel& panel;
    game::Level level;
};

TEST_F(TopPanelTest, StarsLightOneAStepAndTheRestWhenTheBarHasFilled)
{
    panel.SceneReloadedSetups(level);
    panel.InitStars({10, 20, 1000});
    panel.UpdateScoreBar(1000);
    std::vector<int> lit;
    for (int frame = 0; frame < 30; ++frame) {
        Frames();
        // Only changes are noted, so 30 frames shrink to 1, 2, 3: all three thresholds are passed
        // at once, yet the stars light one after another.
        if (lit.empty() || lit.back() != LitStars()) lit.push_back(LitStars());
    }
    EXPECT_THAT(lit, testing::ElementsAre(1, 2, 3));

    panel.SceneReloadedSetups(level);
    panel.InitStars({1000, 1000, 1000});
    EXPECT_EQ(LitStars(), 0);
    panel.UpdateScoreBar(5000);
    Seconds(0.5);
    EXPECT_EQ(LitStars(), 3);
}

TEST_F(TopPanelTest, OddLevelsNeverBreakIt)
{
    for (int i = 0; i < 6; ++i)
        level.Goals.push_back({"yellowcubegoal", 5});
    panel.SceneReloadedSetups(level);
    for (int slot = 0; slot < 6; ++slot) {
        panel.IncreaseActiveCollectAnimationtCount(slot);
        panel.UpdateGoalCount(slot, 0, false);
        panel.PlayGoalCollectHit(slot);
    }
    // {5} is a list with the single threshold 5. It comes last, so the check below finds one star
    // lit by the 100 points and those without a threshold dark.
    for (const std::vector<int>& thresholds : {std::vector<int>{0, 0, 0}, {}, {5}}) {
        panel.SceneReloadedSetups(level);
        panel.InitStars(thresholds);
        panel.UpdateScoreBar(100);
        Seconds(0.5);
    }
    EXPECT_EQ(LitStars(), 1);
}

TEST_F(TopPanelTest, TheCheckMarkWaitsForFlightsThatLandAndForgetsThoseThatDoNot)
{
    level.Goals = {{"yellowcubegoal", 3}};
    panel.SceneReloadedSetups(level);
    TopPanelGoalUI& slot = *panel.GoalUIList[0];
    // Two flights are booked and one of them lands. The mark stays hidden although the count is 0,
    // until the second flight is dropped.
    panel.IncreaseActiveCollectAnimationtCount(0);
    panel.IncreaseActiveCollectAnimationtCount(0);
    panel.UpdateGoalCount(0, 0, false);
    panel.PlayGoalCollectHit(0);
    Seconds(0.5);
    EXPECT_FALSE(slot.CheckImage->IsActive());
    panel.DropCollectAnimation(0);
    Seconds(0.5);
    EXPECT_TRUE(slot.CheckImage->IsActive());
}

TEST_F(TopPanelTest, AFlightThatIsCutShortGivesBackWhatItHeld)
{
    Play("name One\nmoves 5\ngoal duckgoal 1\nstars 1 2 3\ngroup 1 : 1*1 2*1\nboard\n1 1 2\n2 2 1\n1 2 2\n");
    game::Level& level = Level();
    auto& flight = *GenericCollectItem().Instantiate().Get<CollectAnimation>();
    flight.Prepare(level, ItemType::Duck, {}, nullptr, level.CurrentGrid->At(0, 0)).StartAnimation();
    Frames(5);
    EXPECT_FALSE(CanBeTapped()) << "the last one needed is on its way";
    EXPECT_TRUE(FallManager::AreThereActiveAnimations());
    EXPECT_EQ(LevelBuilder::Instance().CurrentTopPanel->GetActiveCollectAnimationsCount(0), 1);
    // Destroyed in the air, the flight must give back the taps, the falls and its place in the
    // slot, and the duck does not count towards the goal.
    flight.GetObject().Destroy();
    Frames(2);
    EXPECT_TRUE(CanBeTapped());
    EXPECT_FALSE(FallManager::AreThereActiveAnimations());
    EXPECT_EQ(LevelBuilder::Instance().CurrentTopPanel->GetActiveCollectAnimationsCount(0), 0);
    EXPECT_FALSE(level.IsGoalsCompleted());
}

}  // namespace
