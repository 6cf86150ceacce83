/*
 * Follows a won level from the last tap to the win dialog and its rewards: points for moves left,
 * skipping, quitting, stars and boosters. The first four tests meet the goal by playing Easy; the
 * others use Win, which opens the dialog with a chosen level number and score and so goes past the
 * celebration. Progress and stars add up within a test, so the order of the Win calls matters.
 */
#include "game/playscreen/animations/WinAnimation.h"
#include "game/playscreen/animations/WinCharsAnimation.h"
#include "game/playscreen/dialogs/WinDialog.h"
#include "game/playscreen/tutorials/TutorialManager.h"
#include "tests/level/PlayScene.h"

using namespace game;
using tests::Replaced;

namespace {

struct WinTest : tests::PlayScene {
    // The three yellow cubes in the lower left corner are the whole goal, so one tap at (0, 0)
    // wins and leaves 8 of 9 moves. No new yellow ones drop, and the third star is set far off at
    // 30000.
    static constexpr const char* Easy =
        "name Easy\nmoves 9\ngoal yellowcubegoal 3\nstars 100 200 30000\ngroup 1 : 2*1 3*1\n"
        "board\n2 3 2 3 2\n3 2 3 2 3\n2 3 2 3 2\n3 2 3 2 3\n1 1 1 2 3\n";

    /// Hands a level with that score to the win dialog.
    void Win(int levelNo, int score)
    {
        DialogManager::Instance().ClearAll(true);
        Level().LevelNo = levelNo;
        // Adds just the difference, 101 when going from 99 to 200, so that the score is exact.
        ScoreManager::RaiseSudden(score - ScoreManager::Score());
        DialogManager::Instance().ShowDialog<WinDialog>(WinDialog::Prefab)->Win(Level());
    }
    static int Amount(InventoryItemType type) { return InventoryHelper().GetItemAmount(type); }
};

TEST_F(WinTest, MovesThatAreLeftBecomePointsAndStars)
{
    Play(Easy);
    Tap(0, 0);
    ASSERT_TRUE(WaitForDialog("WinDialog"));
    EXPECT_EQ(Level().MovesLeftBeforeWin, 8);
    EXPECT_EQ(Level().MovesLeft(), 0);
    EXPECT_GE(ScoreManager::Score(), 8 * WinAnimation::PointsForMove);
    EXPECT_EQ(LevelHelper::Instance().GetLevelEntity(3).Stars, 2);
}

TEST_F(WinTest, ASkipPaysOnlyTheMovesThatAreNotPaidYet)
{
    for (double wait : {1.0, 2.0, 2.8}) {
        Play(Easy);
        Tap(0, 0);
        ASSERT_TRUE(RunUntil([] { return Level().CurrentWinAnimation.Get() != nullptr; }, 10));
        int atFirst = ScoreManager::Score();
        Seconds(wait);
        int paid = (ScoreManager::Score() - atFirst) / WinAnimation::PointsForMove;
        EXPECT_EQ((ScoreManager::Score() - atFirst) % WinAnimation::PointsForMove, 0);
        Level().SkipWinAnimations();
        // Moves already paid keep their full price and the rest get the skip price: with 3 paid,
        // the other 5 bring SkipRocketScore each.
        int total = atFirst + paid * WinAnimation::PointsForMove + (8 - paid) * Level::SkipRocketScore;
        EXPECT_EQ(ScoreManager::Score(), total) << "after " << wait << " s";
        Seconds(2);
        EXPECT_EQ(ScoreManager::Score(), total) << "rockets on their way are not paid again";
        EXPECT_EQ(OpenDialog(), "WinDialog");
        // Play waits until no dialog is open, so this one has to go before the next round.
        DialogManager::Instance().ClearAll(true);
    }
}

TEST_F(WinTest, TheCelebrationCanBeSkippedToItsEnd)
{
    Play(Easy);
    Tap(0, 0);
    LevelBuilder& builder = LevelBuilder::Instance();
    ASSERT_TRUE(RunUntil([&] { return builder.WinChars->LevelCompletedTitle->IsActive(); }, 60));
    Seconds(1);
    EXPECT_FALSE(builder.TapToSkipText->GetObject().IsActive());
    ASSERT_TRUE(builder.TapToSkipCollider->IsEnabled());
    builder.TapToSkip();
    EXPECT_EQ(OpenDialog(), "WinDialog");
}

TEST_F(WinTest, QuittingStillGivesTheLevelUpWhileTheWinIsOnItsWay)
{
    tests::Heard heard;
    Play(Easy);
    GameLinks::GoBackInLevel();
    ASSERT_TRUE(WaitForDialog("QuitLevelDialog"));
    // Tap reaches the grid directly, so the goal is met under the open dialog.
    Tap(0, 0);
    ASSERT_TRUE(Level().IsGoalsCompleted());
    Press("Quit");
    ASSERT_TRUE(WaitForDialog("LostDialog"));
    Seconds(10);
    EXPECT_EQ(OpenDialog(), "LostDialog");
    Press("Close");
    ASSERT_EQ(heard.records.size(), 1u);
    EXPECT_EQ(heard.records[0].Result, LevelEndRecord::Quit);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 0);
}

TEST_F(WinTest, StoresTheFirstWinAndFillsTheStarChest)
{
    Play(Easy);
    // 99 is one short of the first star: the level counts as won with none.
    Win(1, 99);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 1);
    EXPECT_EQ(LevelHelper::Instance().GetLevelEntity(1).Stars, 0);
    Win(2, 200);
    EXPECT_TRUE(LevelBuilder::LastLevel.MovedToNextLevel);
    EXPECT_EQ(LevelBuilder::LastLevel.StarCount, 2);
    EXPECT_EQ(Amount(InventoryItemType::Stars), 2);
    InventoryHelper().SetItemAmount(InventoryItemType::Stars, 19, false, false);
    // 19 + 3 = 22; the three stars of the next win find the chest full.
    Win(3, 30000);
    EXPECT_EQ(Amount(InventoryItemType::Stars), 22);
    Win(4, 30000);
    EXPECT_EQ(Amount(InventoryItemType::Stars), 22) << "full";

    // A flag left from the win of level 4 must not be what the last check reads.
    LevelBuilder::LastLevel.Reset();
    Win(2, 30000);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 4);
    EXPECT_FALSE(LevelBuilder::LastLevel.MovedToNextLevel);
}

TEST_F(WinTest, EarlyLevelsBringBoosters)
{
    Play(Easy);
    Win(6, 100);
    for (InventoryItemType type : {InventoryItemType::Rocket, InventoryItemType::Bomb, InventoryItemType::DiscoBall})
        EXPECT_EQ(Amount(type), 3);
    EXPECT_TRUE(std::exchange(TutorialManager::ShouldDisplayPrelevelTutorial, false));
    EXPECT_FALSE(TutorialManager::ShouldDisplayBoosterTutorial);
    Win(9, 100);
    EXPECT_EQ(Amount(InventoryItemType::Hammer), 4);
    EXPECT_TRUE(std::exchange(TutorialManager::ShouldDisplayBoosterTutorial, false));
    LevelBuilder::LastLevel.IsClLevel = true;
    Win(12, 100);
    EXPECT_EQ(Amount(InventoryItemType::BoxingGlove), 0) << "a stage of the league brings none";
}

}  // namespace
