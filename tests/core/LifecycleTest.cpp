/*
 * Checks what survives when the game dies in a level, goes to the background, has its clock
 * changed or follows another build. The tests drive the real singletons and use Restart() for a
 * new start on the same stored data. The recovering step, such as RestoreGamePlayCrash() or
 * CheckVersionUpgrade(), is then called by the test itself. Time is moved by shifting the engine's
 * clock, so nothing has to wait for hours. The crash flag lives in Preferences and can be checked
 * apart from the lives.
 */
#include "engine/files/Preferences.h"
#include "engine/scene/SceneManager.h"
#include "engine/scene/World.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/lifecycle/VersionUpgrade.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/OnceDAO.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/Player.h"

using namespace game;
using engine::FrameLoop;
using engine::Preferences;

namespace {

struct LifecycleTest : tests::Player {
    // The counts below start from the five lives that SetInitialValues() gives.
    LifecycleTest()
    {
        InventoryHelper::Instance().SetInitialValues();
        FocusListener::Init();
    }
    static bool CrashFlag() { return Preferences::Has(PlayerPrefsKeys::GAME_PLAY_CRASH); }
    static int Lives() { return LifeStatusHelper::Instance().GetNumberOfLives(); }
    // No default is passed, as reading with one would store it. An empty result therefore means
    // that the key is not stored.
    static std::optional<std::string> Property(const char* key)
    {
        return SimpleDbPropertyDao::Instance().FindValueByKey(key);
    }
};

// UseLife() leaves 4 of 5 lives, and restoring after the flagged death makes them 5 again.
// Restoring also clears the flag, so the second call, without a flag, gives nothing back and the
// count stays at 4.
TEST_F(LifecycleTest, ALifeComesBackWhenTheGameDiesInALevel)
{
    LifeStatusHelper::Instance().UseLife();
    FocusListener::SetGamePlayCrash();
    Restart();
    FocusListener::RestoreGamePlayCrash();
    EXPECT_EQ(Lives(), 5);
    EXPECT_FALSE(CrashFlag());
    LifeStatusHelper::Instance().UseLife();
    FocusListener::RestoreGamePlayCrash();
    EXPECT_EQ(Lives(), 4);
}

// The flag alone is not enough to give a life back. In the first half 5 - 2 = 3 lives are left and
// the reset settles both losses, so the new flag has no life to return. In the second half 3 - 1 +
// 1 = 3, and a restored life would wrongly make it 4.
TEST_F(LifecycleTest, ALifeThatWasNotTakenOrIsBackAlreadyDoesNotComeBack)
{
    auto dieAndStart = [] {
        Restart();
        FocusListener::RestoreGamePlayCrash();
        EXPECT_FALSE(CrashFlag());
    };
    LifeStatusHelper::Instance().UseLife();
    LifeStatusHelper::Instance().UseLife();
    FocusListener::ResetGamePlayCrash();  // both are lost
    FocusListener::SetGamePlayCrash();    // dies before the next level takes one
    dieAndStart();
    EXPECT_EQ(Lives(), 3);

    FocusListener::SetGamePlayCrash();
    LifeStatusHelper::Instance().UseLife();
    LifeStatusHelper::Instance().IncreaseLife(Sync::WithNext);  // won, and dies at once
    dieAndStart();
    EXPECT_EQ(Lives(), 3);
}

// The flag is taken away on pause and put back on resume, so a game that is killed in the
// background does not count as one that died in a level.
TEST_F(LifecycleTest, OnlyAnUnfinishedLevelOnScreenIsFlagged)
{
    engine::SceneManager::Register("Level", [] {});
    engine::SceneManager::Register("Map", [] {});
    engine::SceneManager::Load("Level");
    Frames(2);
    FocusListener::SetGamePlayCrash();
    Frames();
    EXPECT_TRUE(CrashFlag());
    FrameLoop::SetPaused(true);
    EXPECT_FALSE(CrashFlag());
    FrameLoop::SetPaused(false);
    EXPECT_TRUE(CrashFlag());

    // Resuming may only bring back a flag that was there before the pause, otherwise a level that
    // is already won would be flagged again.
    FocusListener::ResetGamePlayCrash();
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    EXPECT_FALSE(CrashFlag()) << "the level was won before";

    FocusListener::SetGamePlayCrash();
    engine::SceneManager::Load("Map");
    Frames(2);
    EXPECT_FALSE(CrashFlag()) << "the level was left";
}

// The elapsed time has to be stored on both ways out, on quitting and on pausing, because a
// restart follows each. The 100 seconds before the mark must not count: 30 are expected, not 130.
// The tolerance leaves room for the real time that the test takes.
TEST_F(LifecycleTest, PlayTimeRunsOnAcrossRestarts)
{
    engine::Clock::ShiftRealTime(100);
    FocusListener::MarkTime();
    engine::Clock::ShiftRealTime(30);
    EXPECT_NEAR(FocusListener::RealtimeSinceMark(), 30, 0.1);
    engine::World::Instance().SendQuit();
    Restart();
    EXPECT_NEAR(FocusListener::RealtimeSinceMark(), 30, 0.1);

    engine::Clock::ShiftRealTime(10);
    FrameLoop::SetPaused(true);
    Restart();  // killed in the background
    FrameLoop::SetPaused(false);
    EXPECT_NEAR(FocusListener::RealtimeSinceMark(), 40, 0.1);
}

// A life takes 1800 seconds to come back: after 1200 of them 600 are left. Turning the clock back
// by 7200 seconds, even twice, must neither lengthen this rest nor lose the progress.
TEST_F(LifecycleTest, AClockSetBackWhileTheGameIsAwayDoesNotPutTheNextLifeOff)
{
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    auto leaveAndTurnBack = [&] {
        FrameLoop::SetPaused(true);
        engine::Clock::ShiftUtc(-7200);
        FrameLoop::SetPaused(false);
    };
    lives.UseLife();
    engine::Clock::ShiftUtc(1200);
    leaveAndTurnBack();
    leaveAndTurnBack();  // how far it has come can't be told now, but is known
    EXPECT_TRUE(RunUntil([&] { return lives.CurrentLifeData().TimeLeft > 0; }));
    EXPECT_EQ(Lives(), 4);
    EXPECT_NEAR(lives.CurrentLifeData().TimeLeft, 600, 1);
}

TEST_F(LifecycleTest, OlderBuildsAreMigrated)
{
    // The current version is 3196, and a different number, also the higher 4000, counts as an
    // upgrade. Text that is no number is treated like a new install. Old lives are moved up to
    // 1431 but no longer at 1432, old tutorials still at 1432 but no longer at 2800.
    const struct {
        const char* stored;
        bool isNew, upgraded, movesLives, movesTutorials;
    } cases[] = {{nullptr, true, false, true, true},   {"3196", false, false, false, false},
                 {"1431", false, true, true, true},    {"1432", false, true, false, true},
                 {"2800", false, true, false, false},  {"4000", false, true, false, false},
                 {"nonsense", true, false, true, true}};
    auto& properties = SimpleDbPropertyDao::Instance();
    for (const auto& it : cases) {
        SCOPED_TRACE(it.stored ? it.stored : "new");
        properties.RemoveAll();
        if (it.stored) properties.UpdateOrCreateValueByKey(VersionUpgrade::KeyVersion, it.stored);
        properties.UpdateOrCreateValueByKey("number_of_lifes", "3");
        properties.UpdateOrCreateValueByKey("KeyAB_EGO", "1");
        OnceDAO::Instance().UpdateOrCreateValueByKey("TutorialStarChestStart", 1);
        OnceDAO::Instance().UpdateOrCreateValueByKey("TutorialStarChestOpen", 2);
        InventoryHelper::Instance().SetItemAmount(InventoryItemType::Life, 1, Sync::WithNext);
        Restart();

        VersionUpgrade::Instance().CheckVersionUpgrade();
        EXPECT_EQ(VersionUpgrade::Instance().IsNewInstall, it.isNew);
        EXPECT_EQ(VersionUpgrade::Instance().IsUpgraded, it.upgraded);
        EXPECT_EQ(Property(VersionUpgrade::KeyVersion), "3196");
        // Moved lives are added to those in the inventory: 3 + 1 = 4. Without the move the 1 stays
        // and the old key is kept.
        EXPECT_EQ(Lives(), it.movesLives ? 4 : 1);
        EXPECT_EQ(Property("number_of_lifes").has_value(), !it.movesLives);
        // The key stored as 1 becomes a property. The one stored as 2 does not, yet it leaves the
        // once store in the same move.
        EXPECT_EQ(Property("TutorialStarChestStart").has_value(), it.movesTutorials);
        EXPECT_FALSE(Property("TutorialStarChestOpen"));
        EXPECT_EQ(OnceDAO::Instance().KeyExists("TutorialStarChestOpen"), !it.movesTutorials);
    }
}

}  // namespace
