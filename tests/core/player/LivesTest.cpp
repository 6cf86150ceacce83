/*
 * Checks how lives are spent, come back with time and become unlimited for a while, and how lives
 * that came too fast are noticed. The tests move the clocks by hand instead of waiting, and
 * Restart shows what survives in the stores. LifeStatusHelper works out the lives when it is
 * asked, so the tests read it after each shift of the clock.
 */
#include "engine/core/Random.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/Player.h"

using namespace game;
using engine::Clock;

namespace {

struct LivesTest : tests::Player {
    LifeStatusHelper& lives = LifeStatusHelper::Instance();

    LivesTest() { InventoryHelper::Instance().SetInitialValues(); }

    /// So many lives, with a refill period that began some seconds ago.
    void Give(int count, int secondsAgo)
    {
        InventoryHelper::Instance().SetItemAmount(InventoryItemType::Life, count, Sync::WithNext);
        SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(LifeStatusHelper::KeyLifeTimer,
                                                                 DoubleDate(Clock::Utc() - secondsAgo).AsString());
        // The amount and the timer were written behind the helper's back, so it has to read them
        // anew.
        lives.ReInit();
    }
    void ExpectLives(int count, int timeLeft)
    {
        LifeData now = lives.CurrentLifeData();
        EXPECT_EQ(now.LivesCount, count);
        // A second may pass between storing the timer and reading it, hence the tolerance of 1.
        EXPECT_NEAR(now.TimeLeft, timeLeft, 1);
    }
    /// The game runs on, and so do the clocks.
    static void Play(double seconds)
    {
        Clock::ShiftUtc(seconds);
        Clock::ShiftRealTime(seconds);
    }
};

TEST_F(LivesTest, ComeBackEveryHalfHour)
{
    // A period lasts 1800 seconds. 4000 seconds are two periods and 400 seconds, so 2 lives are
    // earned and 1400 seconds are left, though the count stops at 5. 1799 seconds earn nothing,
    // while 1800 earn one and begin a full period. 2000000000 seconds hold 1111111 periods with
    // 200 seconds over, and the earned count isn't capped.
    const struct {
        int count, secondsAgo, expected, timeLeft, earned;
    } cases[] = {
        {4, 4000, 5, 1400, 2},
        {2, 1799, 2, 1, 0},
        {2, 1800, 3, 1800, 1},
        {0, 2000000000, 5, 1600, 1111111},
    };
    for (auto& each : cases) {
        // The earned count read below must come from this case alone.
        OnceDataHelper::Instance().Reset();
        Give(each.count, each.secondsAgo);
        ExpectLives(each.expected, each.timeLeft);
        EXPECT_EQ(OnceDataHelper::Instance().FindValue(LifeStatusHelper::KeyEarnedLife), each.earned);
        Restart();
        EXPECT_EQ(lives.GetNumberOfLives(), each.expected);
    }
}

TEST_F(LivesTest, AreSpentOneByOne)
{
    for (int left = 4; left >= 0; --left) {
        EXPECT_TRUE(lives.UseLife());
        EXPECT_EQ(lives.GetNumberOfLives(), left);
    }
    EXPECT_FALSE(lives.UseLife());
    ExpectLives(0, 1800);
    // Seven more than none still stop at the limit of 5.
    for (int i = 0; i < 7; ++i)
        lives.IncreaseLife(Sync::WithNext);
    EXPECT_EQ(lives.GetNumberOfLives(), 5);
}

TEST_F(LivesTest, AClockSetBackOnlyCostsTheStartedPeriod)
{
    lives.UseLife();
    Clock::ShiftUtc(-600);
    // After the shift, four readings in a row report no time left and grant no life; the fifth
    // finds a new period of 1800 seconds begun.
    for (int i = 0; i < 3; ++i)
        ExpectLives(4, 0);
    ExpectLives(4, 0);
    ExpectLives(4, 1800);
}

TEST_F(LivesTest, HoursWithAClockThatIsTurnedBackAndForth)
{
    while (lives.UseLife()) {
    }
    engine::Random::Seed(5);
    int before = 0;
    double shifted = 0, lastShift = 0;
    for (int minute = 1; minute <= 6 * 60; ++minute) {
        Play(60);
        if (minute % 20 == 0) {
            // The total offset, not the single shift, is drawn from the range. With 1000 shifted
            // so far and -500 drawn, the clock moves by -1500. It is thus never more than 1700
            // seconds ahead, less than one period.
            lastShift = engine::Random::Range(-86400, 1700) - shifted;
            Clock::ShiftUtc(lastShift);
            shifted += lastShift;
        }
        // Several readings a minute, because a clock set back needs more than one until a new
        // period begins.
        for (int i = 0; i < 5; ++i) {
            LifeData now = lives.CurrentLifeData();
            // No life is spent in this loop, so the count may rise or stay but not fall.
            EXPECT_GE(now.LivesCount, before);
            EXPECT_LE(now.LivesCount, 5);
            EXPECT_THAT(now.TimeLeft, testing::AllOf(testing::Ge(0), testing::Le(1800)));
            before = now.LivesCount;
        }
        if (minute % 50 == 0) Restart();
    }
    // Left alone they come back, whatever was before.
    for (int minute = 0; minute < 151; ++minute) {
        // Five lives need 5 * 30 = 150 minutes, so 151 are enough even from none.
        Play(60);
        lives.CurrentLifeData();
    }
    EXPECT_EQ(lives.GetNumberOfLives(), 5);
}

TEST_F(LivesTest, UnlimitedLivesLastAsLongAsWasPaidFor)
{
    auto granted = [] { return InventoryHelper::Instance().GetItemAmount(InventoryItemType::UnlimitedLife); };
    lives.AddUnlimitedLife(2);
    // Two hours are 7200 seconds and the first grant stores 2 more. The second adds exactly 3600,
    // which makes 10802.
    EXPECT_EQ(granted(), 7202);
    EXPECT_TRUE(lives.UseLife());
    EXPECT_EQ(lives.GetNumberOfLives(), 5);
    Play(3600);
    lives.AddUnlimitedLife(1);
    EXPECT_EQ(granted(), 10802);
    // One of the two hours has been played, so one is left and one is added.
    EXPECT_NEAR(lives.GetUnlimitedLifeTime(), 7200, 1);

    // 8000 seconds outlast the 7200 left. The next grant counts from now, and the 800 seconds
    // overrun aren't taken from it.
    Play(8000);
    EXPECT_EQ(lives.GetUnlimitedLifeTime(), 0);
    lives.AddUnlimitedLife(1);
    EXPECT_NEAR(lives.GetUnlimitedLifeTime(), 3600, 1);
    Restart();
    EXPECT_NEAR(lives.GetUnlimitedLifeTime(), 3600, 3);

    lives.UpdateUnlimitedLifeFromBackend(0, Sync::Known);
    EXPECT_EQ(granted(), 0);
    EXPECT_EQ(SimpleDbPropertyDao::Instance().FindValueByKey(LifeStatusHelper::KeyUnlimited), std::nullopt);
}

TEST_F(LivesTest, TheServersTimeShowsLivesThatCameTooFast)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(MorvexDateTime::KeyServerPingTime, "10000");
    OnceDataHelper::Instance().SetValue(LifeStatusHelper::KeyPassedTime, 600);
    OnceDataHelper::Instance().SetValue(LifeStatusHelper::KeyEarnedLife, 1);
    // With the same stored times, one earned life is accepted and a second is one too many.
    EXPECT_TRUE(lives.CheckEarnedLifeCountIsValid(12000000));
    OnceDataHelper::Instance().SetValue(LifeStatusHelper::KeyEarnedLife, 2);
    EXPECT_FALSE(lives.CheckEarnedLifeCountIsValid(12000000));

    LifeHackHelper::SetFeatureFlagLifeHack(true);
    LifeHackHelper::Hacked(true);
    EXPECT_TRUE(LifeHackHelper::WaitHackCheck());
    EXPECT_FALSE(LifeHackHelper::NeedHackCheck());
    LifeHackHelper::SendEvent();
    EXPECT_FALSE(LifeHackHelper::WaitHackCheck());
    // The third failure in a row answers false and the fourth true again. After them a check is
    // waiting, although SendEvent had ended the former one.
    for (bool again : {true, true, false, true})
        EXPECT_EQ(LifeHackHelper::PingFailed(), again);
    EXPECT_TRUE(LifeHackHelper::WaitHackCheck());
}

}  // namespace
