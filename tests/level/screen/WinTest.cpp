/*
 * Plays one small level, which a single tap wins, and checks what the win pays, stores, shows and
 * reports. The tests catch the win at different stages: goals just completed, win stored, finale
 * running, dialog open, and at each a skip, a quit or a restart must leave the right score, lives
 * and inventory. The settlement tests skip the play and run WinSettlement directly on the loaded
 * level. Level, score, inventory and LevelBuilder::LastLevel are shared by the whole game, so the
 * order of calls within a test matters.
 */
#include "game/board/level/win/WinAnimation.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/playscreen/PlayScreen.h"
#include "game/playscreen/animations/finale/WinCharsAnimation.h"
#include "game/playscreen/dialogs/end/WinDialog.h"
#include "game/playscreen/tutorials/TutorialManager.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct WinTest : tests::PlayScene {
    // The three tiles 1 at the left of the last row are the whole goal, and Tap(0, 0) takes them
    // together. That leaves 9 - 1 = 8 moves, the number the tests below count with. The third star
    // needs 30000 points, far more than this win brings.
    static constexpr const char* Easy =
        "name Easy\nmoves 9\ngoal yellowcubegoal 3\nstars 10 200 30000\ngroup 1 : 2*1 3*1\n"
        "board\n2 3 2 3 2\n3 2 3 2 3\n2 3 2 3 2\n3 2 3 2 3\n1 1 1 2 3\n";

    /// Settles a won level with that score.
    static LevelResult Win(int levelNo, int score)
    {
        // The number is overwritten on the level that is already loaded, so a test can settle
        // several levels after one Play.
        Level().LevelNo = levelNo;
        // AddScore takes a difference, so the present score is subtracted: from 9 to 200 it adds
        // 191, and the same score again adds 0.
        Level().AddScore(score - Level().Score());
        WinSettlement win;
        win.Prepare(Level());
        win.Decide(Level());
        win.Complete(Level());
        return win.Result();
    }
    // The cast to a reference throws if another kind of screen is up, so a test fails here and not
    // later on a wrong object.
    static PlayScreen& Screen() { return dynamic_cast<PlayScreen&>(LevelBuilder::Instance().Screen()); }
    static int Amount(InventoryItemType type) { return InventoryHelper().GetItemAmount(type); }
};

// Play without a number plays level 3, which is why the stars are looked up there. Two stars mean
// that the final score lies from 200 up to below 30000.
TEST_F(WinTest, MovesThatAreLeftBecomePointsAndStars)
{
    Play(Easy);
    Tap(0, 0);
    ASSERT_TRUE(WaitForDialog("WinDialog"));
    EXPECT_EQ(Level().MovesLeftBeforeWin(), 8);
    EXPECT_EQ(Level().MovesLeft(), 0);
    EXPECT_GE(ScoreManager::Score(), 8 * WinAnimation::PointsForMove);
    EXPECT_EQ(LevelHelper::Instance().GetLevelEntity(3).Stars, 2);
}

TEST_F(WinTest, ASkipPaysOnlyTheMovesThatAreNotPaidYet)
{
    // The waits stop the payment of the eight moves at different points, so the sum must hold
    // however many are already paid.
    for (double wait : {1.0, 2.0, 2.8}) {
        Play(Easy);
        Tap(0, 0);
        ASSERT_TRUE(RunUntil([] { return Level().Attempt->GetObject().Get<WinAnimation>() != nullptr; }, 10));
        // Taken as soon as the animation exists, this is the base from which the paid moves are
        // counted.
        int atFirst = ScoreManager::Score();
        Seconds(wait);
        // Whole moves paid so far. The check of the remainder makes sure that the division lost
        // nothing.
        int paid = (ScoreManager::Score() - atFirst) / WinAnimation::PointsForMove;
        EXPECT_EQ((ScoreManager::Score() - atFirst) % WinAnimation::PointsForMove, 0);
        Screen().TapToSkip();
        // With 3 moves paid, the other 5 bring SkipRocketScore each and the 3 keep their full
        // price.
        int total = atFirst + paid * WinAnimation::PointsForMove + (8 - paid) * Level::SkipRocketScore;
        EXPECT_EQ(ScoreManager::Score(), total) << "after " << wait << " s";
        Seconds(2);
        EXPECT_EQ(ScoreManager::Score(), total) << "rockets on their way are not paid again";
        EXPECT_EQ(OpenDialog(), "WinDialog");
        // Removes the win dialog, so the next round starts without one and finds only its own.
        DialogManager::Instance().ClearAll(true);
    }
}

TEST_F(WinTest, TheCelebrationCanBeSkippedToItsEnd)
{
    Play(Easy);
    Tap(0, 0);
    PlayScreen& screen = Screen();
    ASSERT_TRUE(RunUntil([&] { return screen.WinChars->LevelCompletedTitle->IsActive(); }, 60));
    Seconds(1);
    // The hint is not shown at this moment, yet the collider already takes the tap; the two are
    // switched separately.
    EXPECT_FALSE(screen.TapToSkipText->GetObject().IsActive());
    ASSERT_TRUE(screen.TapToSkipCollider->IsEnabled());
    screen.TapToSkip();
    EXPECT_EQ(OpenDialog(), "WinDialog");
}

// The win must be on record as soon as IsWon holds. The life that Play took is back, the gifts of
// level 6 are there, and the score so far gives one star. "completed" and "ended" are not heard
// yet, because they belong to the finale.
TEST_F(WinTest, IsStoredBeforeTheFinale)
{
    tests::Heard heard;
    int lives = LifeStatusHelper::Instance().GetNumberOfLives();
    Play(Easy, 6);
    EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), lives - 1);
    Tap(0, 0);
    ASSERT_TRUE(RunUntil([] { return Level().IsWon(); }, 5));
    tests::Player::Restart();  // what a killed game would find
    EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), lives);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 6);
    EXPECT_EQ(Amount(InventoryItemType::Bomb), 3);
    EXPECT_GE(LevelHelper::Instance().GetLevelEntity(6).Score, 1);
    EXPECT_EQ(Amount(InventoryItemType::Stars), 1);
    EXPECT_THAT(heard.events, testing::ElementsAre("starting", "started", "won"));
}

TEST_F(WinTest, WhoQuitsDuringTheFinaleHasAllOfIt)
{
    // Raised before each use, so the rounds play levels 4, 5 and 6 and each finds its own stored
    // score.
    int level = 3;
    for (double wait : {0., 1., 3.}) {
        SCOPED_TRACE(wait);
        Play(Easy, ++level);
        Tap(0, 0);
        ASSERT_TRUE(RunUntil([] { return Level().IsWon(); }, 5));
        Seconds(wait);
        Screen().Quit();
        // No time passes after Quit, so the moves still unpaid must be added and stored within
        // that call.
        EXPECT_GE(Level().Score(), 8 * WinAnimation::PointsForMove);
        EXPECT_EQ(LevelHelper::Instance().GetLevelEntity(level).Score, Level().Score());
    }
}

TEST_F(WinTest, GivesNoLifeWhereTheLevelTookNone)
{
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    // The life is free when the level starts but not when it is won. What counts is whether this
    // attempt took a life, so the 2 lives must not become 3.
    lives.AddUnlimitedLife(1);
    Play(Easy);
    lives.UpdateUnlimitedLifeFromBackend(0, Sync::Known);  // they end, and lives are lost on another device
    lives.UpdateLifeAndTimeFromBackend(2, {});
    Tap(0, 0);
    ASSERT_TRUE(RunUntil([] { return Level().IsWon(); }, 5));
    EXPECT_EQ(lives.GetNumberOfLives(), 2);
}

TEST_F(WinTest, ItsScoreIsStoredOnceMoreAfterTheFinale)
{
    tests::Heard heard;
    Play(Easy, 6);
    Tap(0, 0);
    ASSERT_TRUE(RunUntil([] { return Level().IsWon(); }, 5));
    // The score stored at the win itself, before the moves left are paid.
    int early = LevelHelper::Instance().GetLevelEntity(6).Score;
    ASSERT_TRUE(WaitForDialog("WinDialog"));
    EXPECT_GT(LevelHelper::Instance().GetLevelEntity(6).Score, early);
    EXPECT_EQ(Amount(InventoryItemType::Bomb), 3);
    // The second storing adds only what is new: one star came early, the finished score is worth
    // two, and the chest holds 2 and not 3. The bombs likewise stay at 3 and are not given twice.
    EXPECT_EQ(Amount(InventoryItemType::Stars), 2);
    EXPECT_THAT(heard.events, testing::ElementsAre("starting", "started", "won", "completed", "ended"));
    ASSERT_EQ(heard.results.size(), 1u);
    EXPECT_TRUE(heard.results[0].IsFirstWin());
    EXPECT_EQ(heard.results[0].Score, Level().Score());
    EXPECT_EQ(heard.records[0].LevelMax, 6);
}

TEST_F(WinTest, QuittingAWonLevelEndsOnlyItsFinale)
{
    tests::Heard heard;
    Play(Easy);
    GameLinks::GoBackInLevel();
    ASSERT_TRUE(WaitForDialog("QuitLevelDialog"));
    // The dialog is already open when the tap wins the level beneath it, so its Quit button now
    // meets a won level.
    Tap(0, 0);
    ASSERT_TRUE(RunUntil([] { return Level().IsWon(); }, 5));
    Press("Quit");
    EXPECT_EQ(heard.events.back(), "ended");
    ASSERT_EQ(heard.results.size(), 1u);
    EXPECT_GE(heard.results[0].Score, 8 * game::Level::SkipRocketScore);
    ASSERT_TRUE(RunUntil([] { return SceneManager::Current() == "NewMapScene"; }, 10));
    // Leaves time for anything the finale might still open on the map.
    Seconds(10);
    EXPECT_EQ(OpenDialog(), "");
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 3);
}

// Completed goals are not yet a win. Quitting between the two counts as giving up, and the win on
// its way must neither replace the lost dialog nor store the level.
TEST_F(WinTest, QuittingStillGivesTheLevelUpWhileTheWinIsOnItsWay)
{
    tests::Heard heard;
    Play(Easy);
    GameLinks::GoBackInLevel();
    ASSERT_TRUE(WaitForDialog("QuitLevelDialog"));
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
    // 9 points miss the first star at 10, but the level still counts as won.
    Win(1, 9);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 1);
    EXPECT_EQ(LevelHelper::Instance().GetLevelEntity(1).Stars, 0);
    Win(2, 200);
    EXPECT_TRUE(LevelBuilder::LastLevel.MovedToNextLevel);
    EXPECT_EQ(LevelBuilder::LastLevel.StarCount, 2);
    EXPECT_EQ(Amount(InventoryItemType::Stars), 2);
    // The chest is checked before stars go in, not cut afterwards: 19 + 3 gives 22, and at 22 the
    // next three are refused.
    InventoryHelper().SetItemAmount(InventoryItemType::Stars, 19, Sync::WithNext);
    Win(3, 30000);
    EXPECT_EQ(Amount(InventoryItemType::Stars), 22);
    Win(4, 30000);
    EXPECT_EQ(Amount(InventoryItemType::Stars), 22) << "full";

    // Clears what the last win left, so that a false MovedToNextLevel below comes from winning
    // level 2 again.
    LevelBuilder::LastLevel.Reset();
    Win(2, 30000);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 4);
    EXPECT_FALSE(LevelBuilder::LastLevel.MovedToNextLevel);
}

TEST_F(WinTest, EarlyLevelsBringBoosters)
{
    Play(Easy);
    EXPECT_EQ(Win(6, 100).Gifts.size(), 3u);
    for (InventoryItemType type : {InventoryItemType::Rocket, InventoryItemType::Bomb, InventoryItemType::DiscoBall})
        EXPECT_EQ(Amount(type), 3);
    EXPECT_THAT(Win(9, 100).Gifts, testing::ElementsAre(InventoryItemType::Hammer));
    EXPECT_EQ(Amount(InventoryItemType::Hammer), 4);
    // Set only now, because the two wins above must be settled as ordinary levels.
    LevelBuilder::LastLevel.IsClLevel = true;
    EXPECT_THAT(Win(12, 100).Gifts, testing::IsEmpty()) << "a stage of the league brings none";
    EXPECT_EQ(Amount(InventoryItemType::BoxingGlove), 0);
}

}  // namespace
