/*
 * Checks how the game keeps time by two clocks, the device's and the server's, and how it notices
 * that the player has moved the former. A DoubleDate carries both moments and is stored as text;
 * comparing an earlier one with a later one shows whether they fit together. The tests turn the
 * virtual clock by hand and look at what follows from it for dates, weeks and unlimited lives.
 */
#include "game/core/clock/BitwiseUtils.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct ClockTest : tests::Player {};

TEST_F(ClockTest, DatesAsText)
{
    const std::pair<std::string, std::string> texts[] = {
        {"0 1700000000", "0 1700000000"},
        {"1700000001 1700000000", "1700000001 1700000000"},
        {"5 nonsense", "5 0"},
        {"-5 99999999999999999999", "0 0"},
    };
    for (auto& [text, again] : texts)
        EXPECT_EQ(DoubleDate::Parse(text).value().AsString(), again);
    EXPECT_FALSE(DoubleDate::Parse("1700000000"));
    EXPECT_EQ(DoubleDate().AsString(), "0 -62135596800");
    // The text puts the second argument first, and halves go to the even number: 1.5 becomes 2 and
    // 0.5 becomes 0.
    EXPECT_EQ(DoubleDate(0.5, 1.5).AsString(), "2 0");
}

TEST_F(ClockTest, AMomentFollowsAnother)
{
    const struct {
        DoubleDate before, after;
        bool follows;
    } cases[] = {
        {DoubleDate(1000, 1000), DoubleDate(1070, 1100), true},
        {DoubleDate(1000, 1000), DoubleDate(2000, 1100), false},  // the device's clock was moved by 15 minutes
        {DoubleDate(1000, 1000), DoubleDate(1000, 879), false},
        {DoubleDate(1000), DoubleDate(969), false},
        {DoubleDate(1000), DoubleDate(971), true},
        {DoubleDate(1000, 5000), DoubleDate(971), true},
    };
    for (auto& [before, after, follows] : cases)
        EXPECT_EQ(DoubleDate::CompareWithDiff(before, after), follows) << before.AsString() << " " << after.AsString();
}

TEST_F(ClockTest, TheServersTimeRunsOnAndNeverBack)
{
    EXPECT_FALSE(MorvexDateTime::Now().IsOnlineDateSet());
    MorvexDateTime::UpdateTime(Start + 3600);
    engine::Clock::ShiftUtc(100);
    EXPECT_NEAR(MorvexDateTime::Now().OnlineDate, Start + 3700, 1);
    engine::Clock::ShiftUtc(-600);
    // The device now stands 500 seconds before Start. Time since the server's answer would be
    // negative, so it counts as none and the server's own value remains.
    EXPECT_NEAR(MorvexDateTime::Now().OnlineDate, Start + 3600, 1);
    MorvexDateTime::GoOffline();
    EXPECT_FALSE(MorvexDateTime::Now().IsOnlineDateSet());
    Restart();
    EXPECT_EQ(MorvexDateTime::RecordedServerTime(), std::int64_t(Start + 3600));
}

TEST_F(ClockTest, WeeksBeginOnMondaysAtEight)
{
    engine::Clock::SetUtc(1452499199);  // 2016-01-11 07:59:59
    EXPECT_EQ(MorvexDateTime::GetServerWeek(), 0);
    engine::Clock::SetUtc(1452499200);
    EXPECT_EQ(MorvexDateTime::GetServerWeek(), 1);
}

TEST_F(ClockTest, ATurnedClockEndsUnlimitedLives)
{
    MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(std::int64_t(Start) * 1000, "no date");
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    lives.AddUnlimitedLife(2);
    engine::Clock::ShiftUtc(-1000);
    EXPECT_GT(lives.GetUnlimitedLifeTime(), 7000);
    // The server has advanced by 10 seconds while the device went back by 1000, so the clocks
    // disagree and the two hours are taken away.
    MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(std::int64_t(Start + 10) * 1000, {});
    EXPECT_EQ(lives.GetUnlimitedLifeTime(), 0);
}

TEST_F(ClockTest, ADeviceWithoutAPastTakesTheServers)
{
    MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(std::int64_t(Start) * 1000, "1600000000 1600000000");
    // Stored, compared with now at once, and moved forward as the clocks agree.
    EXPECT_EQ(SimpleDbPropertyDao::Instance().FindValueByKey(MorvexDateTime::KeyLastTime), "1704110400 1704110400");
}

TEST_F(ClockTest, Bits)
{
    EXPECT_TRUE(BitwiseUtils::IsBitSet(0x100, 8));
    // The position is taken modulo 32, so 40 means bit 8 again.
    EXPECT_TRUE(BitwiseUtils::IsBitSet(0x100, 40));
    EXPECT_FALSE(BitwiseUtils::IsBitSet(0x100, 9));
}

}  // namespace
