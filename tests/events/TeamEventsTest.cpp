/*
 * Checks the two events that a team plays together, the chest and the tournament, and the chest's
 * dialog on a loaded map. The fixtures put the player into a team and tell the event; the tests
 * then feed in server replies, move the UTC clock and look at coins, states and reports. Much of
 * it concerns replies that come late, twice or not at all: what the player has opened or claimed
 * is remembered on the device and must outweigh them. StartAgain shows whether it was stored.
 */
#include "engine/files/Preferences.h"
#include "engine/scene/SceneManager.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/LevelResult.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/events/teamchest/TeamChestDialogs.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/events/teamtournament/TeamTournamentEventManager.h"
#include "game/map/MapScene.h"
#include "game/publisher/analytics/records/JsonEventData.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/RegisterSocial.h"
#include "game/social/teams/TeamMembership.h"
#include "tests/backend/PlayedServer.h"
#include "tests/events/Events.h"

using namespace game;

namespace {

// A player with a known id and team. The id is written to the database too, since the tests start
// the game again and need the same user afterwards.
struct TeamTest : tests::Events {
    static constexpr int Team = 501, User = 7;
    TeamTest()
    {
        UserIdHelper::Instance().SetUserId(User);
        UserIdHelper::Instance().WriteToDb();
        UserIdHelper::Instance().UpdateUserTeam(Team, "Foxes", 20);
    }
    static int Coins() { return InventoryHelper::Instance().CachedCoin(); }
};

struct TeamChestTest : TeamTest {
    using States = TeamChestEventManager;
    static constexpr int Id = 812;

    TeamChestTest() { Tell({Event(EventType::TeamChest, Id)}); }
    // Looks the chest up anew at each call, because a restart or the next event replaces it. There
    // has to be one; where it may be gone, the tests ask LiveEvent.
    static TeamChestEventManager& Chest() { return *LiveEvent<TeamChestEventManager>(); }
    /// The map looks at the chest whenever something changes.
    static void ShowMap()
    {
        // The result is dropped, as the lookup itself matters: it happens while the change is
        // still being told, so removing a chest has to work in that moment too.
        GeneralEventManager::Instance().Changed.Listen([] { LiveEvent<TeamChestEventManager>(); });
    }
    // A reply for a chest with a target of 50 and two members, the player with 5 stars and user 8
    // with 20. Together they make the 25 that the tests of an open chest use.
    static wire::TcStatusResponseMessage Status(int status, int progress, int event = Id)
    {
        wire::TcStatusResponseMessage reply;
        reply.set_status(status);
        reply.set_eventid(event);
        reply.set_progress(progress);
        reply.set_target(50);
        // The apostrophe shows whether the name passes through the database unharmed.
        reply.mutable_teaminfo()->set_name("O'Foxes");
        for (int id : {User, 8}) {
            reply.add_teammembers()->set_id(id);
            auto* part = reply.add_chestmembers();
            part->set_id(id);
            part->set_progress(id == User ? 5 : 20);
        }
        return reply;
    }
    static void Answer(int status, int progress, int event = Id)
    {
        Chest().PersistTeamChestInfo(Status(status, progress, event));
    }
};

TEST_F(TeamChestTest, CountsTheStarsOfTheTeamAndOfThePlayer)
{
    Answer(States::ChestStatusOpen, 25);
    Answer(States::ChestStatusSucceed, 50, Id + 1);  // of another event
    // Both levels bring 3 stars where 3 were won before. The ordinary one adds nothing, the league
    // one counts in full: 25 + 3 = 28 for the team and 5 + 3 = 8 for the player.
    for (bool ofLeague : {false, true})              // where each stage is new
        LevelListeners.Tell(&ILevelListener::LevelCompleted,
                            LevelResult{.LevelNo = 30, .IsClLevel = ofLeague, .Stars = 3, .FormerStars = 3});
    EXPECT_EQ(Chest().ChestEntity()->CurrentStarCount, 28);
    // The last count stays at what the server said, apart from the stars won since.
    EXPECT_EQ(Chest().ChestEntity()->LastStarCount, 25);
    EXPECT_EQ(Chest().ChestEntity()->NickName, "O'Foxes");
    // The player came first in the reply but stands last here, since 8 stars are fewer than 20.
    EXPECT_EQ(Chest().ChestMembers().back().CurrentStarCount, 8);
}

TEST_F(TeamChestTest, AFullOneWaitsThreeDaysAndIsOpenedOnce)
{
    // Without an answer from the server nothing is known to be full.
    EXPECT_FALSE(Chest().OpenChest());
    Answer(States::ChestStatusSucceed, 50);
    // The shifts in these tests fit a chest that runs for one day: 3.5 days are 2.5 after its end,
    // still within the three days that a full one waits.
    Clock::ShiftUtc(3.5 * Day);
    StartAgain();
    ShowMap();
    int before = Coins();
    ASSERT_TRUE(Chest().OpenChest());
    StartAgain();
    EXPECT_GE(Coins(), before + 200);
    EXPECT_FALSE(Chest().OpenChest());
    // The team is kept for telling the server of the claim. Until ClaimRewardsSynced the opened
    // chest stays; after that nothing holds it, as its time is long over.
    EXPECT_EQ(TeamChestEventManager::ClaimedTeamId(), Team);
    TeamChestEventManager::ClaimRewardsSynced();
    EXPECT_EQ(LiveEvent<TeamChestEventManager>(), nullptr);
}

TEST_F(TeamChestTest, WhoHasOpenedOneGetsNoOtherFromAServerThatHasntHeardOfIt)
{
    Answer(States::ChestStatusSucceed, 50);
    ASSERT_TRUE(Chest().OpenChest());
    Answer(States::ChestStatusSucceed, 50);  // asked for before
    EXPECT_FALSE(Chest().OpenChest());
    EXPECT_EQ(Chest().TeamChestDisplayState, TeamChestEventManager::Finished);
    // With this the pending claim is settled, but that the chest was opened must still be known.
    TeamChestEventManager::ClaimRewardsSynced();
    EXPECT_FALSE(Chest().OpenChest());
    // The opening counts for the player and not for the team, so a change of teams gives no second
    // chest.
    UserIdHelper::Instance().UpdateUserTeam(Team + 1, "Owls", 20);
    Answer(States::ChestStatusSucceed, 50);
    EXPECT_FALSE(Chest().OpenChest()) << "with another team";
}

TEST_F(TeamChestTest, AFullOneThatIsCalledClaimedIsOpenedByWhoHasNotOpenedHis)
{
    Answer(States::ChestStatusClaimed, 49);
    EXPECT_FALSE(Chest().OpenChest());
    // Another member's claim may have set this status, so the progress decides: 49 of 50 is not
    // full, 50 is.
    Answer(States::ChestStatusClaimed, 50);
    EXPECT_TRUE(Chest().OpenChest());
    EXPECT_FALSE(Chest().OpenChest());
}

TEST_F(TeamChestTest, IsOnlyForThoseWhoAreInItsList)
{
    Answer(States::ChestStatusSucceed, 50);
    EXPECT_TRUE(Chest().CanOpen());
    // User 107 is not among the reply's members, 7 and 8, so the full chest stays shut for him.
    UserIdHelper::Instance().SetUserId(User + 100);
    EXPECT_FALSE(Chest().OpenChest());
}

TEST_F(TeamChestTest, AClaimThatTheServerNeverHeardOfIsNotMadeForTheNextEvent)
{
    Answer(States::ChestStatusSucceed, 50);
    ASSERT_TRUE(Chest().OpenChest());
    // The next event replaces the opened chest, and the pending claim has to go with it, or it
    // would be told to the server for the wrong event.
    Tell({Event(EventType::TeamChest, Id + 1)});
    EXPECT_EQ(Chest().EventId(), Id + 1);
    EXPECT_EQ(TeamChestEventManager::ClaimedTeamId(), 0);
}

TEST_F(TeamChestTest, HowItEndsIsReportedOnce)
{
    Answer(States::ChestStatusFailed, 30);
    auto told = Reported();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].V, 0);
    EXPECT_EQ(told[0].JsonData->AsJson()["star_count_collected"], 30);
    EXPECT_TRUE(told[0].JsonData->AsJson()["gifts"].is_null());
    // The same answer after a restart reports nothing, so it has to be stored that the end was
    // reported.
    StartAgain();
    Answer(States::ChestStatusFailed, 30);
    EXPECT_TRUE(Reported().empty());
}

TEST_F(TeamChestTest, AFullOneIsReportedWhenItIsOpened)
{
    Answer(States::ChestStatusSucceed, 50);
    // Success is reported at the opening and not at the answer, because the report names the
    // gifts. The claimed answer that follows adds no second one.
    EXPECT_TRUE(Reported().empty());
    ASSERT_TRUE(Chest().OpenChest());
    Answer(States::ChestStatusClaimed, 50);
    auto told = Reported();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].V, 1);
    EXPECT_GE(told[0].JsonData->AsJson()["gifts"]["coin"], 200);
}

TEST_F(TeamChestTest, OneThatWasMissedIsGoneADayAfterTheEnd)
{
    Answer(States::ChestStatusOpen, 25);
    ShowMap();
    // Half a day after the end the chest is finished but still there. With the later 0.6 it is 2.1
    // days, more than a day after the end, and it goes.
    Clock::ShiftUtc(1.5 * Day);
    EXPECT_EQ(Chest().TeamChestDisplayState, TeamChestEventManager::Finished);
    StartAgain();
    Clock::ShiftUtc(0.6 * Day);
    EXPECT_EQ(LiveEvent<TeamChestEventManager>(), nullptr);
}

TEST_F(TeamChestTest, MayBeLookedAtForTheFirstTimeLongAfterItsEnd)
{
    Answer(States::ChestStatusOpen, 25);
    ShowMap();
    Clock::ShiftUtc(3.5 * Day);
    // No lookup came between the answer and now, so this one has to clear the chest away itself.
    // Should that tell of a change, the listener looks it up once more in the middle of it.
    EXPECT_EQ(LiveEvent<TeamChestEventManager>(), nullptr);
}

TEST_F(TeamChestTest, OneThatIsOverLeavesTheMapWithTheTeam)
{
    Answer(States::ChestStatusOpen, 25);
    Clock::ShiftUtc(1.5 * Day);
    ASSERT_GT(Chest().ExtendedDuration(), 0);
    // It starts as true, so that the test fails if leaving the team tells of no change.
    bool isShown = true;
    // The listener writes to a local variable, so it is held by a Listening that ends with the
    // test's scope.
    const Listening map = GeneralEventManager::Instance().Changed.ListenFor(
        [&] { isShown = LiveEvent<TeamChestEventManager>() != nullptr; });
    UserIdHelper::Instance().UpdateUserTeam(0, "", 0);
    EXPECT_FALSE(isShown);
}

TEST_F(TeamChestTest, OneThatTurnsOutToBeOpenedLongAfterItsEndIsGoneAtOnce)
{
    Answer(States::ChestStatusSucceed, 50);
    Clock::ShiftUtc(3.5 * Day);
    ShowMap();
    // A full chest may wait this long, a claimed one may not, so it must go at this answer without
    // a further shift of the clock.
    Answer(States::ChestStatusClaimed, 50);  // on another device
    EXPECT_EQ(LiveEvent<TeamChestEventManager>(), nullptr);
}

// Borrows the static helpers of the fixtures above without deriving from them, as it needs the
// played server and the real map scene as its base.
struct TeamChestOnMapTest : tests::PlayedServer {
    TeamChestOnMapTest()
    {
        Device::SetScreenSize({720, 1280});
        Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 1);
        StartWith(RegisterMap);
        StartWith(RegisterSocial);
        StartWith(RegisterTeamChest);
        LogIn(TeamTest::User);
        UserIdHelper::Instance().UpdateUserTeam(TeamTest::Team, "Foxes", 20);
        tests::Events::WinUpTo(30);
        tests::Events::Tell({tests::Events::Event(EventType::TeamChest, TeamChestTest::Id)});
        // The chest has to be live before it can take an answer, so this follows Tell; the map
        // then loads with a full chest.
        TeamChestTest::Answer(TeamChestEventManager::ChestStatusSucceed, 50);
        SceneManager::Load("NewMapScene");
        Seconds(8);
        // Closes whatever the map opened by itself, so that the dialog of the test stands alone.
        DialogManager::Instance().ClearAll(true);
    }
};

TEST_F(TeamChestOnMapTest, AFullOneIsOfferedUntilTheServerSaysThatAnotherDeviceHasOpenedIt)
{
    for (bool isOpened : {false, true}) {
        auto status = TeamChestTest::Status(TeamChestEventManager::ChestStatusSucceed, 50);
        if (isOpened) {
            status.set_status(TeamChestEventManager::ChestStatusClaimed);
            // Member 0 is the player, whom Status puts first. His own mark is needed, since the
            // status alone may come from somebody else's claim.
            status.mutable_chestmembers(0)->set_claimed(TeamChestEventManager::UserClaimed);
        }
        Answer(TC_STATUS_MSG, status);
        Ref<TeamChestInfoDialog> dialog =
            DialogManager::Instance().ShowDialog<TeamChestInfoDialog>(TeamChestInfoDialog::Prefab);
        // The button follows what is stored until the reply comes. In the second round it is
        // therefore offered at first and withdrawn within the second.
        EXPECT_TRUE(dialog->ClaimButton->IsActive()) << "nobody waits for the answer";
        Seconds(1);
        EXPECT_EQ(dialog->ClaimButton->IsActive(), !isOpened);
        dialog->Close();
        Seconds(1);
    }
}

struct TeamTournamentTest : TeamTest {
    using States = TeamTournamentEventManager;
    TeamTournamentTest()
    {
        Tell({Event(EventType::TeamTournament, 5012, 2 * Day, R"({"rewards":[1000,500],"userRewardLimit":5})")});
    }
    static TeamTournamentEventManager& Tournament() { return *LiveEvent<TeamTournamentEventManager>(); }
    // A reply in which the player's team ties with another at 100 stars and stands first. The
    // count of members decides how the prize is shared.
    static void Answer(int status, int claimed = 0, int count = 7, int disabled = 0)
    {
        wire::TtStatusResponseMessage reply;
        reply.set_status(status);
        reply.set_groupid(77);
        reply.set_teamid(Team);
        reply.set_claimed(claimed);
        reply.set_count(count);
        reply.set_disabled(disabled);
        for (int team : {Team, Team + 1}) {
            auto* row = reply.add_teams();
            row->set_teamid(team);
            row->set_starcount(100);
        }
        reply.add_members()->set_id(User);
        Tournament().UpdateFromBackend(reply);
    }
};

TEST_F(TeamTournamentTest, MembersShareWhatTheirTeamWins)
{
    Answer(States::StatusJoined);
    EXPECT_TRUE(Tournament().ShouldShowInfoPopup);
    // 1000 shared by 7 is 142.9, which is rounded up to 150.
    EXPECT_EQ(Tournament().OwnPrize(), (Reward{InventoryItemType::Coins, 150}));
    // Two members don't get 500 each: the limit of 5 is the least divisor, so it is 1000 / 5 =
    // 200.
    Answer(States::StatusJoined, 0, 2);
    EXPECT_EQ(Tournament().OwnPrize(), (Reward{InventoryItemType::Coins, 200}));
}

TEST_F(TeamTournamentTest, TheShareComesOnceAndTheIconStaysForADay)
{
    Answer(States::StatusJoined);
    Clock::ShiftUtc(3 * Day);
    Answer(States::StatusFinished);
    ASSERT_TRUE(Tournament().IsPrizeDue());
    int before = Coins();
    Tournament().AskForPrize();
    StartAgain();
    // The question was asked before the restart, so an answer that calls the share claimed still
    // pays it. The later answer with 0 must not make it due again.
    Answer(States::StatusFinished, 1);  // its first answer was lost
    EXPECT_EQ(Coins(), before + 150);
    EXPECT_THAT(Reported(), testing::ElementsAre(testing::Field(&EventData::V, 1))) << "the team's place";
    Answer(States::StatusFinished, 0);
    EXPECT_FALSE(Tournament().IsPrizeDue());
    EXPECT_EQ(Coins(), before + 150);
    Clock::ShiftUtc(Day + 1);
    EXPECT_EQ(LiveEvent<TeamTournamentEventManager>(), nullptr);
}

/// A change of teams that had to wait goes on.
TEST_F(TeamTournamentTest, AShareThatWasClaimedOutlastsTheTeam)
{
    Answer(States::StatusJoined);
    Clock::ShiftUtc(3 * Day);
    Answer(States::StatusFinished);
    const int before = Coins();
    Tournament().AskForPrize();
    // No answer to the question has come yet. Leaving removes the tournament at once, but the 150
    // coins must be booked all the same.
    TeamMembership::Leave();
    EXPECT_EQ(LiveEvent<TeamTournamentEventManager>(), nullptr);
    StartAgain();
    EXPECT_EQ(LiveEvent<TeamTournamentEventManager>(), nullptr);
    EXPECT_EQ(Coins(), before + 150);
}

TEST_F(TeamTournamentTest, UnreadablePrizesMakeRoomForTheNextEvent)
{
    Answer(States::StatusJoined);
    Clock::ShiftUtc(3 * Day);
    Answer(States::StatusFinished);
    Tell({Event(EventType::TeamTournament, 5013, 2 * Day, "?")});
    EXPECT_EQ(Tournament().EventId(), 5012) << "its prize waits";
    Tournament().TakePrize();
    // With the prize taken, 5012 gives way to 5013. That one has no readable prizes, so even a
    // joined player has nothing due after its end and 5014 may follow.
    Tell({Event(EventType::TeamTournament, 5013, 2 * Day, "!")});
    Answer(States::StatusJoined);
    Clock::ShiftUtc(3 * Day);
    Tell({Event(EventType::TeamTournament, 5014, 2 * Day)});
    EXPECT_EQ(Tournament().EventId(), 5014);
}

TEST_F(TeamTournamentTest, WhoLeavesTheTeamTakesNoFurtherPart)
{
    Answer(States::StatusJoined);
    // Changing the stored team is not the same as leaving: the tournament stays on show until
    // TeamMembership::Leave is called.
    UserIdHelper::Instance().UpdateUserTeam(0, "", 0);
    EXPECT_TRUE(Tournament().ShouldShowDisplay()) << "he was removed while he was away";
    UserIdHelper::Instance().UpdateUserTeam(Team + 1, "Owls", 20);
    Answer(States::StatusJoined);
    TeamMembership::Leave();
    EXPECT_FALSE(Tournament().ShouldShowDisplay());
}

TEST_F(TeamTournamentTest, WhoIsInNoTeamAnyMoreLosesItsChestToo)
{
    Tell({Event(EventType::TeamTournament, 5012, 2 * Day), Event(EventType::TeamChest, 812)});
    auto& chest = *LiveEvent<TeamChestEventManager>();
    wire::TcStatusResponseMessage status;
    status.set_eventid(812);
    status.set_status(TeamChestEventManager::ChestStatusOpen);
    chest.PersistTeamChestInfo(status);
    ASSERT_TRUE(chest.HasTeamTotal());
    // It says joined but names no team. The player's team is therefore reset, which takes the
    // chest's total along, and the tournament goes into its error state without counting him as
    // disabled.
    wire::TtStatusResponseMessage reply;  // of nobody's team
    reply.set_status(States::StatusJoined);
    Tournament().UpdateFromBackend(reply);
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
    EXPECT_FALSE(chest.HasTeamTotal());
    EXPECT_EQ(Tournament().Status(), States::StatusError);
    EXPECT_FALSE(Tournament().IsUserDisabled());
}

}  // namespace
