/*
 * Checks the way of analytics events from the callers to their receivers. One test drives an
 * EventQueue directly from several threads; the others send through EventSender or AdjustHelper
 * and read what arrived with Reported or by listening to AdjustHelper::Reached. The clock is
 * shifted and stored values are overwritten to bring about situations that would take days.
 */
#include <map>
#include <thread>

#include "game/core/outward/PlayerLink.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/publisher/analytics/AdjustHelper.h"
#include "game/publisher/analytics/WembaAnalytics.h"
#include "game/publisher/analytics/records/JsonEventData.h"
#include "tests/events/Events.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TEST(EventQueueTest, BringsEachEventOnceAndInOrderWhoeverAddsIt)
{
    constexpr int Producers = 4, Each = 5000;
    std::map<std::string, std::vector<int>> received;
    EventQueue queue([&](const EventData& event) {
        // The exception must cost only this event and not end delivery, which is why 7 is left out
        // of the expected numbers.
        if (event.V == 7) throw std::runtime_error("this one only");
        // No lock guards the map. This relies on the queue calling its receiver one event at a
        // time, and on Stop returning only after the last call.
        received[event.N].push_back(*event.V);
    });
    // Added before Start, this has to wait in the queue and not get lost.
    queue.Add({.N = "early", .V = 1});
    queue.Start();
    std::vector<std::thread> producers;
    for (int i = 0; i < Producers; ++i)
        producers.emplace_back([&queue, name = std::to_string(i)] {
            for (int n = 0; n < Each; ++n)
                queue.Add({.N = name, .V = n});
        });
    for (std::thread& producer : producers)
        producer.join();
    // Stop has to deliver everything still waiting. What is added afterwards is kept until the
    // queue is started again.
    queue.Stop();
    queue.Add({.N = "late", .V = 1});
    std::vector<int> all;
    for (int n = 0; n < Each; ++n)
        if (n != 7) all.push_back(n);
    EXPECT_THAT(received["early"], ElementsAre(1));
    // Order is promised only within one producer, since the threads interleave freely; so each is
    // compared by itself.
    for (int i = 0; i < Producers; ++i)
        EXPECT_EQ(received[std::to_string(i)], all) << i;
    EXPECT_THAT(received["late"], IsEmpty());
    queue.Start();
    queue.Stop();
    EXPECT_THAT(received["late"], ElementsAre(1));
}

struct AnalyticsTest : tests::Events {};

TEST_F(AnalyticsTest, InTheLeagueEventsAreAboutItsStage)
{
    EventSender::SendLevelStartEvent(412, "Map", "");
    // Without this hook the first event reports stage 0 and crown -1. With it, the level number
    // 412 gives way to the negated -1650, and V carries 31.
    PlayerLink::championsLeague = [] { return LeaguePlace{4, 1650, 31}; };
    EventSender::SendLevelStartEvent(412, "Map", "");
    EventSender::SendEventThreaded("SupportSend");
    EventSender::SendFacebookConnectEvent(411, 7, "Map");
    auto told = Reported();
    ASSERT_EQ(told.size(), 4u);
    EXPECT_EQ(told[0].L, 412);
    EXPECT_EQ(told[0].JsonData->AsJson()["cl_stage"], 0);
    EXPECT_EQ(told[0].JsonData->AsJson()["crown"], -1);
    EXPECT_EQ(told[1].L, -1650);
    EXPECT_EQ(told[1].V, 31);
    EXPECT_EQ(told[2].JsonData->AsJson()["cl_stage"], 4);
    EXPECT_EQ(told[2].JsonData->AsJson()["cl_id"], 31);
    EXPECT_EQ(told[3].JsonData->AsJson()["cl_id"], 0) << "signing in is about the account, not its league";
}

TEST_F(AnalyticsTest, ARewardTellsWhatWasInItAndWhatThePlayerHasNow)
{
    // 119 seconds are not yet two minutes, so the event reports 1: whole minutes, rounded down.
    LifeStatusHelper::Instance().UpdateUnlimitedLifeFromBackend(119, Sync::Soon);
    EventSender::SendStarChestEvent({{InventoryItemType::Coins, 100}, {InventoryItemType::Life, 3}});
    Json told = Reported().at(0).JsonData->AsJson();
    EXPECT_EQ(told["gifts"]["coin"], 100);
    // Three lives are reported as one refill, unlike coins, which keep their amount.
    EXPECT_EQ(told["gifts"]["life_refill"], 1);
    EXPECT_EQ(told["inventory"]["unlimited_lives_min"], 1);
}

TEST_F(AnalyticsTest, DaysOnWhichThePlayerComesBackAreMarkedOnce)
{
    constexpr auto Key = WembaAnalytics::Key_DaysRetention;
    std::vector<std::string> reached;
    auto listening = AdjustHelper::Reached.ListenFor([&](const std::string& name) { reached.push_back(name); });
    WembaAnalytics& analytics = WembaAnalytics::Instance();
    analytics.Init();
    const double installed = Clock::Utc();
    Clock::ShiftUtc(1);
    // A second later Init runs again. Had it moved the time of installation, the start at exactly
    // 24 hours would come a second too early.
    analytics.Init();  // which doesn't make it younger
    // Each row gives hours since installation, the stored marks before and after, and the names
    // reported. The first day lasts from 24 to 48 hours, so a first return at 50 marks nothing. On
    // the third day, 72 to 96 hours, D3_RETENTION comes either way, but THREE_DAYS_RETENTION only
    // if "11" was stored. With "111" already there, or at 96 hours, nothing more happens.
    const struct {
        int hours;
        std::string marks, then;
        std::vector<std::string> told;
    } starts[] = {
        {23, "", "", {}},
        {24, "", "1", {"D1_RETENTION"}},
        {47, "1", "1", {}},
        {50, "", "", {}},
        {50, "1", "11", {}},
        {80, "", "111", {"D3_RETENTION"}},
        {80, "11", "11111", {"D3_RETENTION", "THREE_DAYS_RETENTION"}},
        {80, "111", "111", {}},
        {96, "11", "11", {}},
    };
    for (const auto& start : starts) {
        SCOPED_TRACE(std::to_string(start.hours) + " hours, " + start.marks);
        // Shifts add up, so the time that has already passed is subtracted to land exactly the
        // given hours after installation.
        Clock::ShiftUtc(installed + start.hours * 3600 - Clock::Utc());
        SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(Key, start.marks);
        reached.clear();
        // Starting a level is what prompts the check of the day.
        EventSender::SendLevelStartEvent(31, "Map", "");
        EXPECT_EQ(SimpleDbPropertyDao::Instance().Find(Key), start.then);
        EXPECT_EQ(reached, start.told);
    }
}

TEST_F(AnalyticsTest, SomeFirstWinsCountOnce)
{
    std::vector<std::string> reached;
    auto listening = AdjustHelper::Reached.ListenFor([&](const std::string& name) { reached.push_back(name); });
    // Levels 0 and 6 report nothing, and the second win of 5 is dropped.
    for (int level : {0, 5, 6, 5, 45})
        AdjustHelper::SendLevelEndEvent(level);
    EXPECT_THAT(reached, ElementsAre("LEVEL_5_END", "LEVEL_45_END"));
}

}  // namespace
