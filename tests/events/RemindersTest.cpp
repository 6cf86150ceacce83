/*
 * Checks which notices the phone is given for the end of each event, and after how many seconds. A
 * fake phone writes the planned delays into the fixture's map. For each case one of the static
 * helpers puts an event or league into a given status, Notifications::Prepare plans anew, and the
 * whole map is compared, so a notice too many fails as well as one missing.
 */
#include <map>

#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/device/NativeToolsSupport.h"
#include "game/core/device/Notifications.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/events/league/ChampionsLeagueHelper.h"
#include "game/events/startournament/StarTournamentEventManager.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/events/teamtournament/TeamTournamentEventManager.h"
#include "tests/events/Events.h"

using namespace game;

namespace {

/// It is noon, and each event ends in three days.
struct RemindersTest : tests::Events {
    static constexpr int Team = 501, Lasts = 3 * Day;
    /// Seconds from now, by the notice's number.
    using Delays = std::map<int, int>;

    // Stands in for the phone. It holds a reference to the fixture's map, not a copy, so the tests
    // can read what was planned.
    struct Phone : NativeToolsSupport {
        explicit Phone(Delays& planned) : planned(planned) {}
        void CreateLocalNotification(int id, int delay, const std::string&, const std::string&, bool, bool) override
        {
            constexpr int FirstOfEvents = 14;
            // Lower numbers belong to other reminders, such as 13 for the daily bonus, and would
            // only disturb the comparison.
            if (id >= FirstOfEvents) planned[id] = delay;
        }
        // Cancelling empties the map, so delays planned for an earlier case don't linger.
        void CancelNotifications() override { planned.clear(); }
        Delays& planned;
    };
    Delays planned;

    RemindersTest()
    {
        MorvexNativeTools::Set(std::make_unique<Phone>(planned));
        Clock::SetUtcOffset(0);
        UserIdHelper::Instance().UpdateUserTeam(Team, "Foxes", 20);
        WinUpTo(ChampionsLeagueHelper::LastLevel);
        ServerInfoDataHelper::Instance().UpdateServerInfo(ChampionsLeagueHelper::MostLevels, "", 0);
    }

    static void Chest(int status)
    {
        // The event has to be told of first, since LiveEvent finds its manager only while one is
        // live. Stars and Teams keep the same order.
        Tell({Event(EventType::TeamChest, 812, Lasts)});
        wire::TcStatusResponseMessage reply;
        reply.set_status(status);
        reply.set_eventid(812);
        reply.set_target(50);
        LiveEvent<TeamChestEventManager>()->PersistTeamChestInfo(reply);
    }
    static void Stars(int status)
    {
        Tell({Event(EventType::StarTournament, 900, Lasts, R"({"rewards":[{"id":1,"amount":500,"rank":1}]})")});
        wire::StStatusResponseMessage reply;
        reply.set_status(status);
        reply.set_groupid(77);
        LiveEvent<StarTournamentEventManager>()->UpdateFromBackend(reply);
    }
    static void Teams(int status)
    {
        Tell({Event(EventType::TeamTournament, 5012, Lasts, R"({"rewards":[1000],"userRewardLimit":5})")});
        wire::TtStatusResponseMessage reply;
        reply.set_status(status);
        reply.set_groupid(77);
        reply.set_teamid(Team);
        LiveEvent<TeamTournamentEventManager>()->UpdateFromBackend(reply);
    }
    // The league is no entry in the event list: its status reply carries the duration itself.
    static void League(int status)
    {
        wire::ClStatusResponseMessage reply;
        reply.set_status(wire::ClStatusType(status));
        reply.set_clid(31);
        reply.set_duration(Lasts);
        ChampionsLeagueHelper::Instance().StatusReceived(reply, false);
    }
};

TEST_F(RemindersTest, EachEventTellsWhoTakesPartOfItsEnd)
{
    // The notice of the end comes 5 seconds after it: 3 * 86400 + 5 = 259205. The earlier ones
    // count back from there, so the open chest is due at 259205 - 3600 = 255605.
    constexpr int End = Lasts + 5;
    const struct {
        const char* what;
        void (*hear)(int status);
        int status;
        // An empty map means that nothing may be planned, as for who hasn't joined or whose chest
        // is already full.
        Delays expected;
    } cases[] = {
        {"an open chest", Chest, TeamChestEventManager::ChestStatusOpen, {{14, End - Hour}}},
        {"a full chest", Chest, TeamChestEventManager::ChestStatusSucceed, {}},
        {"stars, not joined", Stars, StarTournamentEventManager::StatusOpen, {}},
        {"stars", Stars, StarTournamentEventManager::StatusJoined, {{15, End - Hour}, {16, End}}},
        {"teams, not joined", Teams, TeamTournamentEventManager::StatusOpen, {}},
        {"teams", Teams, TeamTournamentEventManager::StatusJoined, {{19, End - Day}, {20, End - Hour}, {21, End}}},
        {"league, not joined", League, wire::OPEN, {}},
        {"league", League, wire::CONNECTED, {{17, End - 2 * Day}, {18, End}}},
    };
    for (const auto& [what, hear, status, expected] : cases) {
        Frames();
        // Ten days are well beyond the three that an event lasts, so nothing of the last case is
        // still running.
        Clock::ShiftUtc(10 * Day - Step);  // the one before is long past
        hear(status);
        Notifications::Prepare();
        EXPECT_EQ(planned, expected) << what;
    }
}

}  // namespace
