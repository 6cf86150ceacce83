/*
 * Follows a star tournament from its announcement through the ranked group to the prize, and
 * checks the reading of prize lists. A test tells the event with Tell, plays the server's replies
 * with Answer and moves the UTC clock past the end. StartAgain stands for a restart, after which
 * just what was stored is left. Tournament looks the event up anew at each call and needs a live
 * one, so the tests for its absence ask LiveEvent themselves.
 */
#include "game/core/player/InventoryHelper.h"
#include "game/events/live/EventStash.h"
#include "game/events/ranking/Prizes.h"
#include "game/events/startournament/StarTournamentEventManager.h"
#include "tests/events/Events.h"

using namespace game;
using testing::AllOf;
using testing::ElementsAre;
using testing::Field;

namespace {

TEST(PrizesTest, AreReadWholeOrNotAtAll)
{
    // Rank 4 is named twice; its first reward stays and the second is dropped.
    auto prizes = ReadPrizes(R"({"rewards":[{"id":1,"amount":500,"rank":1},{"id":2,"amount":3,"rank":4},
                                            {"id":5,"amount":1,"rank":4}]})");
    ASSERT_TRUE(prizes);
    EXPECT_EQ(*prizes, (Prizes{{1, {InventoryItemType::Coins, 500}}, {4, {InventoryItemType::Hammer, 3}}}));
    // The last text begins with a good entry, but the unknown id in its second one spoils the
    // whole list. A missing rank and a negative amount do so too.
    for (const char* wrong : {"", "{}", "nonsense", R"({"rewards":[{"id":1,"amount":500}]})",
                              R"({"rewards":[{"id":1,"amount":-5,"rank":1}]})",
                              R"({"rewards":[{"id":1,"amount":5,"rank":1},{"id":4711,"amount":5,"rank":2}]})"})
        EXPECT_FALSE(ReadPrizes(wrong)) << wrong;
}

struct StarTournamentTest : tests::Events {
    using States = StarTournamentEventManager;
    // The prize is for rank 5, which Answer gives by default, so a plain answer wins 500 coins.
    static constexpr const char* FiveHundred = R"({"rewards":[{"id":1,"amount":500,"rank":5}]})";
    static constexpr int Group = 77;

    StarTournamentTest() { Tell({Event(EventType::StarTournament, 900, Day, FiveHundred)}); }
    static StarTournamentEventManager& Tournament() { return *LiveEvent<StarTournamentEventManager>(); }
    static void Answer(int status, int rank = 5, int group = Group)
    {
        wire::StStatusResponseMessage reply;
        reply.set_status(status);
        reply.set_rank(rank);
        reply.set_groupid(group);
        // The members come unsorted, with 4, 9 and 9 stars, so that the ranking has to put them in
        // order.
        for (int user : {3, 1, 2}) {
            auto* member = reply.add_members();
            member->set_userid(user);
            member->set_starcount(user == 3 ? 4 : 9);
        }
        Tournament().UpdateFromBackend(reply);
    }
    static int Coins() { return InventoryHelper::Instance().CachedCoin(); }
};

TEST_F(StarTournamentTest, IsOfferedUntilThreeHoursBeforeItsEnd)
{
    EXPECT_TRUE(Tournament().ShouldShowAnnouncementPopup());
    // Exactly three hours before the end the popup stops while the display still stands; one
    // second later that goes too. The last shift leads to one second after the end.
    Clock::ShiftUtc(Day - 10800);
    EXPECT_FALSE(Tournament().ShouldShowAnnouncementPopup());
    EXPECT_TRUE(Tournament().ShouldShowDisplay());
    Clock::ShiftUtc(1);
    EXPECT_FALSE(Tournament().ShouldShowDisplay());
    Clock::ShiftUtc(10800);
    EXPECT_EQ(LiveEvent<StarTournamentEventManager>(), nullptr);
}

TEST_F(StarTournamentTest, WhoIsInAGroupSeesItRankedUntilThePrizeIsTaken)
{
    Answer(States::StatusJoined);
    EXPECT_TRUE(Tournament().ShouldShowInfoPopup);
    std::vector<int> stars;
    for (const RankedEntry& entry : Tournament().Ranking())
        stars.push_back(entry.Score);
    EXPECT_THAT(stars, ElementsAre(9, 9, 4));
    EXPECT_FALSE(Tournament().IsPrizeDue());
    Clock::ShiftUtc(2 * Day);
    // The player's prize from event 900 is still due, so 901 must not take its place.
    Tell({Event(EventType::StarTournament, 901)});
    StartAgain();
    EXPECT_TRUE(Tournament().IsPrizeDue());
    EXPECT_EQ(Tournament().OwnRank(), 5);
}

TEST_F(StarTournamentTest, ThePrizeComesOnceWhateverBecomesOfTheAnswer)
{
    Answer(States::StatusJoined);
    Clock::ShiftUtc(2 * Day);
    int before = Coins();
    Tournament().AskForPrize();
    // The question has to be stored when it is asked: after the restart the answer pays without a
    // second AskForPrize.
    StartAgain();  // killed before the server's answer arrived
    EXPECT_EQ(Coins(), before);
    Answer(States::StatusClaimed);
    EXPECT_EQ(Coins(), before + 500);
    Answer(States::StatusClaimed);
    Answer(States::StatusJoined);  // it has forgotten
    EXPECT_FALSE(Tournament().IsPrizeDue());
    EXPECT_EQ(Coins(), before + 500);
    // Three answers came, but the claim is reported once, with the event's id as text.
    EXPECT_THAT(Reported(), ElementsAre(AllOf(Field(&EventData::N, "STClaim"), Field(&EventData::V, 5),
                                              Field(&EventData::St3, "900"))));
}

TEST_F(StarTournamentTest, ATakenPrizeIsStoredTogetherWithTheClaim)
{
    Answer(States::StatusJoined);
    Clock::ShiftUtc(2 * Day);
    int before = Coins();
    Tournament().AskForPrize();
    // The prize is paid here without an answer. Coins and status must both survive the restart; if
    // just one were stored, the prize could be lost or paid twice.
    Tournament().TakePrize();
    StartAgain();
    EXPECT_EQ(Coins(), before + 500);
    EXPECT_EQ(Tournament().Status(), States::StatusClaimed);
}

TEST_F(StarTournamentTest, UnreadablePrizesMakeRoomForTheNextEvent)
{
    Tell({Event(EventType::StarTournament, 901, Day, "nonsense")});
    Answer(States::StatusJoined);
    // Event 901 is still running and joined, so 902 has to wait. Once it is over, its unreadable
    // prizes leave nothing to wait for.
    Tell({Event(EventType::StarTournament, 902)});
    EXPECT_EQ(Tournament().EventId(), 901);
    Clock::ShiftUtc(2 * Day);
    Tell({Event(EventType::StarTournament, 902)});
    EXPECT_EQ(Tournament().EventId(), 902);
}

TEST_F(StarTournamentTest, WaitsForThePlayerWhileAnotherAccountPlays)
{
    Answer(States::StatusJoined);
    GeneralEventManager& events = GeneralEventManager::Instance();
    events.PlayerReset();
    EXPECT_EQ(LiveEvent<StarTournamentEventManager>(), nullptr);
    auto& database = DatabaseManager::Instance();
    // The trigger makes inserts into Events fail. BringBack must then throw and keep the stash, or
    // the second attempt would find nothing to bring back.
    database.ExecuteUpdate("create trigger refusal before insert on Events begin select raise(abort, 'refused'); end");
    EXPECT_ANY_THROW(EventStash::BringBack(StarTournamentEventManager::TempKey()));
    database.ExecuteUpdate("drop trigger refusal");
    EventStash::BringBack(StarTournamentEventManager::TempKey());
    EXPECT_EQ(Tournament().GroupId(), Group);
    EXPECT_EQ(Tournament().Status(), States::StatusJoined);
}

}  // namespace
