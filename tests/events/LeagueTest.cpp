/*
 * Checks the champions league, first as bare state and then on the map. LeagueTest feeds status
 * replies to the helper and reads back the stage, stars, ranking, place and prize, also across
 * restarts and changes of account. LeagueOnMapTest loads the map scene with a scripted server and
 * watches which dialogs open, using the replies that LeagueTest builds. In both, a status reply
 * drives the league: it opens it, moves the stage on, ends it, or shows that a newer league has
 * taken its place.
 */
#include "engine/files/Preferences.h"
#include "engine/files/Texts.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelResult.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/ResetManager.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/events/league/ChampionsLeagueHelper.h"
#include "game/events/ranking/RankingDialog.h"
#include "game/map/MapManager.h"
#include "game/map/MapScene.h"
#include "game/map/icons/MapDisplay.h"
#include "game/map/page/NewMapPage.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "tests/backend/PlayedServer.h"
#include "tests/events/Events.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct LeagueTest : tests::Events {
    static constexpr int Id = 31;

    // The base fixture stops at level 30, but the league admits players who have won the last
    // level.
    LeagueTest() { WinUpTo(ChampionsLeagueHelper::LastLevel); }
    static ChampionsLeagueHelper& League() { return ChampionsLeagueHelper::Instance(); }
    /// One of the others has 9, one as many as the player, but earlier.
    static wire::ClStatusResponseMessage Status(wire::ClStatusType status, int score = 7, int id = Id)
    {
        wire::ClStatusResponseMessage reply;
        reply.set_status(status);
        reply.set_clid(id);
        reply.set_duration(status == wire::FINISHED ? 0 : Day);
        // Each line is a stage, with the level and its move count: stage 2 plays level 1733 with
        // 5. Past the end the list starts over, so stage 5 is the second line again.
        reply.set_levels("1512,-3\n1733,5\n1600,0");
        // The prize is for rank 3, which is where the player lands with the default score.
        reply.set_rewards(R"({"rewards":[{"id":1,"amount":500,"rank":3}]})");
        // An open league hasn't been joined yet, so the reply carries no group or members.
        if (status == wire::OPEN) return reply;
        auto& group = *reply.mutable_leaderboard();
        group.set_groupid(12);
        // A higher score goes first, and of equal scores the earlier entry. With 7 points the
        // order is -5 with 9, -6 who entered at 10, then the player who entered at 20: rank 3.
        auto add = [&](const std::string& user, int points, int entered) {
            auto* member = group.add_members();
            member->set_id(user);
            member->set_score(points);
            member->set_enterdate(entered);
        };
        add(std::to_string(UserIdHelper::Instance().UserId()), score, 20);
        add("-5", 9, 30);
        add("-6", score, 10);
        return reply;
    }
    static void Hear(const wire::ClStatusResponseMessage& reply) { League().StatusReceived(reply, false); }
    // Plays one stage to its end. LevelWon counts it with one star and LevelCompleted raises that
    // to the final number, so a stage with 3 stars adds 3, not 4.
    static void WinStage(int stars)
    {
        LevelResult won;
        won.IsClLevel = true;
        won.Stars = 1;
        League().LevelWon(won);
        won.Stars = stars;  // the finale brings more
        League().LevelCompleted(won);
    }
    static int Coins() { return InventoryHelper::Instance().CachedCoin(); }
    // Switches the player to another account. What the league knows of the old one is found
    // afterwards under keys that end in its id, and comes back when that account returns.
    static void ChangeAccount(std::int64_t id)
    {
        ResetManager::Reset();
        UserIdHelper::Instance().SetUserId(id);
        UserIdHelper::Instance().WriteToDb();
        WinUpTo(ChampionsLeagueHelper::LastLevel);
    }
};

TEST_F(LeagueTest, IsOpenToWhoHasWonTheLastLevel)
{
    Hear(Status(wire::OPEN));
    EXPECT_TRUE(League().CanJoinChampionsLeague());
    EXPECT_FALSE(League().ShouldShowRank());
}

TEST_F(LeagueTest, TheServersStageCountsWhenItIsAheadElseTheOwnOne)
{
    Hear(Status(wire::CONNECTED, 2));
    EXPECT_EQ(League().LevelNo(), 2);
    EXPECT_EQ(League().Level(), 1733);
    EXPECT_EQ(League().MoveCount(), 5);
    // Three stages take the player from 2 to 5 and bring 3 + 2 + 1 = 6 stars.
    WinStage(3);
    WinStage(2);
    WinStage(1);
    StartAgain();
    EXPECT_EQ(League().LevelNo(), 5);
    EXPECT_EQ(League().Level(), 1733) << "the list begins anew";
    EXPECT_EQ(League().TotalStarCountSinceLevelSync(), 6);
    // The server is at 3 and the player at 5, so the unsent wins must not be lost to the older
    // number.
    Hear(Status(wire::CONNECTED, 3));
    EXPECT_EQ(League().LevelNo(), 5);
    // The server confirms stage 4 with 5 stars, the first two wins. The third, with its one star,
    // is still unsent until the next call confirms stage 5 and 1 star.
    League().LevelSynced(4, 5);  // and one has been won meanwhile
    EXPECT_FALSE(League().IsLevelsSynced());
    League().LevelSynced(5, 1);
    EXPECT_TRUE(League().IsLevelsSynced());
    LevelResult won;
    won.IsClLevel = true;
    won.Stars = 2;
    // LevelCompleted is missing on purpose: the stars of LevelWon have to be stored at once to
    // outlast the restart.
    League().LevelWon(won);  // and killed in the finale
    StartAgain();
    EXPECT_EQ(League().TotalStarCountSinceLevelSync(), 2);
    Hear(Status(wire::CONNECTED, 9));
    EXPECT_EQ(League().LevelNo(), 9);
    // Stage numbers are compared within one league only. A new id makes the server's 1 count,
    // though the player stood at 9.
    Hear(Status(wire::CONNECTED, 1, Id + 1));
    EXPECT_EQ(League().LevelNo(), 1) << "another league";
}

TEST_F(LeagueTest, StarsWonForATeamChestThatIsOverDontCountForTheNextOne)
{
    ServerInfoDataHelper::Instance().UpdateServerInfo(ChampionsLeagueHelper::MostLevels, "", 0);
    Hear(Status(wire::CONNECTED, 1));
    Tell({Event(EventType::TeamChest, 812)});
    WinStage(3);
    EXPECT_EQ(League().TotalStarCountSinceLevelSync(), 3);
    // A negative duration puts the end in the past, and the empty list then removes the chest. The
    // three stars go with it, but the won stage stays and still has to be sent.
    Tell({Event(EventType::TeamChest, 812, -Hour)});
    Tell({});
    EXPECT_EQ(League().TotalStarCountSinceLevelSync(), 0);
    EXPECT_EQ(League().LevelNo(), 2);
    EXPECT_FALSE(League().IsLevelsSynced());
}

TEST_F(LeagueTest, UnreadableLevelsLeaveTheLastOnes)
{
    auto reply = Status(wire::CONNECTED, 1);
    Hear(reply);
    // An empty list, a line without a move count, a number with a letter in it and a level 0 are
    // all unusable. Level 1512 of the first reply has to stand after each.
    for (const char* wrong : {"", "1512", "1512,-3\n17x3,5", "0,1"}) {
        reply.set_levels(wrong);
        Hear(reply);
        EXPECT_EQ(League().Level(), 1512) << wrong;
    }
}

TEST_F(LeagueTest, ThePrizeComesOnceAndThePlaceStays)
{
    Hear(Status(wire::FINISHED));
    std::vector<int> scores;
    for (const RankedEntry& entry : League().Ranking())
        scores.push_back(entry.Score);
    EXPECT_THAT(scores, ElementsAre(9, 7, 7));
    EXPECT_EQ(League().OwnRank(), 3);
    EXPECT_TRUE(League().CanClaimRewards());
    int before = Coins();
    // Asking alone pays nothing. The request is remembered over the restart, and the prize comes
    // when the server reports a newer league.
    League().AskForPrize();
    StartAgain();  // killed before the server's answer arrived
    EXPECT_EQ(Coins(), before);
    Hear(Status(wire::OPEN, 0, Id + 1));
    EXPECT_EQ(Coins(), before + 500);
    // Though the server calls the league unclaimed again, the prize is neither offered nor paid a
    // second time.
    Hear(Status(wire::FINISHED));  // it has forgotten
    EXPECT_FALSE(League().CanClaimRewards());
    EXPECT_EQ(Coins(), before + 500);
    StartAgain();
    EXPECT_EQ(League().OwnRank(), 3);
    EXPECT_TRUE(League().ShouldShowRank());
}

TEST_F(LeagueTest, ThePlaceAndAPrizeOnItsWayStayWithTheirAccount)
{
    // A known id is needed here, as it becomes part of the stored keys below.
    ChangeAccount(7);
    Hear(Status(wire::FINISHED));
    auto& stored = SimpleDbPropertyDao::Instance();
    EXPECT_EQ(stored.Find("ChampionsLeagueId"), "31");
    EXPECT_EQ(stored.Find("ChampionsLeagueGroup"), "12");
    EXPECT_EQ(OnceDAO::Instance().Find("ChampionsLeagueRank"), 3);
    League().AskForPrize();  // the answer is lost

    ChangeAccount(8);
    EXPECT_EQ(stored.Find("ChampionsLeagueGroup7"), "12");
    EXPECT_EQ(stored.Find("ChampionsLeagueRank7"), "3");
    // Account 8 must see nothing of the other's league: no id and no rank.
    EXPECT_EQ(League().LeagueId(), 0);
    EXPECT_FALSE(League().ShouldShowRank());

    ChangeAccount(7);
    EXPECT_EQ(League().GroupId(), 12);
    EXPECT_EQ(League().OwnRank(), 3);
    const int before = Coins();
    // The prize asked for before the switch is paid to account 7 once it is back and hears of the
    // next league.
    Hear(Status(wire::OPEN, 0, Id + 1));
    EXPECT_EQ(Coins(), before + 500);
}

TEST_F(LeagueTest, AnOlderSaveHasAllOfThePlaceInOneRecord)
{
    ChangeAccount(7);
    auto& stored = SimpleDbPropertyDao::Instance();
    // The old record holds league, group and rank, split by colons.
    stored.UpdateOrCreateValueByKey("ChampionsLeagueRank7", "31:12:3");
    stored.UpdateOrCreateValueByKey("ChampionsLeagueClaim7", "31:1:1:500");  // asked for
    auto place = [] { return std::vector{League().LeagueId(), League().GroupId(), League().OwnRank()}; };
    EXPECT_THAT(place(), ElementsAre(Id, 12, 3));
    const int before = Coins();
    Hear(Status(wire::OPEN, 0, Id + 1));
    StartAgain();
    // The league id moves on to the new league, while group 12 and rank 3 remain from the last
    // one. From then on the key holds the bare rank.
    EXPECT_THAT(place(), ElementsAre(Id + 1, 12, 3));
    EXPECT_EQ(stored.Find("ChampionsLeagueRank7"), "3");
    EXPECT_EQ(Coins(), before + 500);
}

// Loads the real map scene against the scripted server, so that dialogs, icons and buttons react
// as they do for a player.
struct LeagueOnMapTest : tests::PlayedServer {
    /// On the map of who plays in it, for so long.
    void Enter(int secondsLeft, double seconds = 8)
    {
        // Everything has to be ready before the scene loads: the registrations, the level, the
        // league's state and the server's answers. The map asks for the status itself, and so gets
        // the same reply that the helper has just heard.
        Device::SetScreenSize({720, 1280});
        Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 1);
        StartWith(RegisterMap);
        StartWith(RegisterLeague);
        LeagueTest::WinUpTo(ChampionsLeagueHelper::LastLevel);
        ServerInfoDataHelper::Instance().UpdateServerInfo(ChampionsLeagueHelper::MostLevels, "", 0);
        auto running = LeagueTest::Status(wire::CONNECTED);
        running.set_duration(secondsLeft);
        LeagueTest::Hear(running);
        Answer(CL_STATUS_MSG, running);
        wire::ClGetLeaderboardResponseMessage table;
        *table.mutable_leaderboard() = running.leaderboard();
        Answer(CL_GET_LEADERBOARD_MSG, table);
        SceneManager::Load("NewMapScene");
        Seconds(seconds);
    }
    /// The league has ended, and the map tells of it.
    void ShowResult()
    {
        Enter(0);

        // The result comes by another way, while the map waits to ask for it again.
        const auto finished = LeagueTest::Status(wire::FINISHED);
        // The scripted answer changes as well, or a later request of the map would bring back the
        // running league.
        Answer(CL_STATUS_MSG, finished);
        LeagueTest::League().StatusReceived(finished, true);
        Seconds(3);
        ASSERT_THAT(Open(), ElementsAre("CLRewardsDialog"));
    }
    static std::vector<std::string> Open() { return DialogManager::Instance().Names(); }
    static NewMapPage& Page() { return *MapManager::Instance().NewMapContent; }
    static bool OffersStage() { return Page().CLStageButton->GetObject().IsActive(); }
    static void TapIcon()
    {
        // The rank icon has no accessor of its own here, so it is looked up by name among the
        // map's displays.
        for (MapDisplay* icon : MapManager::Instance().NewMapContent->GetObject().GetAll<MapDisplay>())
            if (icon->GetObject().Name() == "CLRankIcon") icon->Open();
        Seconds(1);
    }
};

TEST_F(LeagueOnMapTest, AnOpenMapOffersNoStageOnceItsTimeIsUp)
{
    // With the status refused, the map has only its own clock to go by. 8 of the 15 seconds pass
    // while entering and 1 after the click; 9 more make 18, past the end, and the stage's dialog
    // has to close with the offer.
    refusals[CL_STATUS_MSG] = wire::RESULT_FAIL_GENERIC;
    Enter(15);
    EXPECT_TRUE(OffersStage());
    Page().CLStageButton->OnLevelButtonClick();
    Seconds(1);
    EXPECT_THAT(Open(), ElementsAre("CLPrelevelDialog"));
    Seconds(9);
    EXPECT_FALSE(OffersStage());
    EXPECT_THAT(Open(), ElementsAre());
    TakeErrors();
}

TEST_F(LeagueOnMapTest, AStageWonAfterItsEndUnlocksNoLevel)
{
    // Makes the map believe that the player returns from a won league stage. The league is over by
    // then, so the normal level button must go on saying that more levels are to come.
    LevelBuilder::UserPlayedALevel = LevelBuilder::LastLevel.IsClLevel = true;
    LevelBuilder::LastLevel.Won(3);
    Enter(0, 0.3);
    EXPECT_EQ(Page().LevelButton->LevelButtonText->text, Texts::Get("MoreLevelsTitle"));
}

TEST_F(LeagueOnMapTest, AnInvitationThatWasClosedComesAgainWithThePlayer)
{
    Enter(0);
    const auto open = LeagueTest::Status(wire::OPEN);
    Answer(CL_STATUS_MSG, open);
    for (int visit = 0; visit < 2; ++visit) {
        // A second status in the same visit must not open a second invitation.
        for (int times = 0; times < 2; ++times) {
            LeagueTest::League().StatusReceived(open, true);
            Seconds(3);
            EXPECT_THAT(Open(), ElementsAre("CLEnterenceDialog"));
        }
        Find("Close")->Get<BaseButton>()->ButtonUp(true);
        Seconds(3);
        LeagueTest::League().StatusReceived(open, true);  // asked for before
        Seconds(30);
        EXPECT_THAT(Open(), ElementsAre());
        // A higher focus count stands for the player's return, and only that lets the closed
        // invitation open again.
        ++FocusListener::FocusCounter;
    }
    DialogManager::Instance().ShowDialog(DialogLibrary::SettingsDialog);
    LeagueTest::League().StatusReceived(open, true);
    Seconds(3);
    EXPECT_THAT(Open(), ElementsAre("SettingsDialog", "CLEnterenceDialog")) << "it covers nothing that is open";
    // The settings were on top, so closing the current dialog uncovers the invitation that waited
    // underneath.
    DialogManager::Instance().CloseCurrentDialog();
    Seconds(3);
    EXPECT_THAT(Open(), ElementsAre("CLEnterenceDialog"));
}

TEST_F(LeagueOnMapTest, AResultThatWasClosedStaysClosed)
{
    ShowResult();
    Find("Close")->Get<BaseButton>()->ButtonUp(true);
    Seconds(3);
    LeagueTest::League().StatusReceived(LeagueTest::Status(wire::FINISHED), true);  // asked for before
    Seconds(30);
    EXPECT_THAT(Open(), ElementsAre());
    EXPECT_FALSE(OffersStage());
}

TEST_F(LeagueOnMapTest, AClaimHoldsTheOneResultAndCanBeTriedAgain)
{
    ShowResult();
    Input::PressBack();
    Seconds(1);
    TapIcon();
    // The icon has opened the result again, and a finished status arriving now must not add
    // another one.
    LeagueTest::League().StatusReceived(LeagueTest::Status(wire::FINISHED), true);  // the player has come back
    Seconds(3);
    ASSERT_THAT(Open(), ElementsAre("CLRewardsDialog"));

    const int before = LeagueTest::Coins();
    // The answer takes 5 seconds: after 4 the claim still blocks the back button, after 6 it has
    // failed, and the dialog is free again without any coins paid. The second click goes through
    // within its 8 seconds, pays 500 and closes the dialog.
    delay = 5;
    instead = {{.result = Reply::Result::Failed}};
    Ref<RankingDialog> result = dynamic_cast<RankingDialog*>(DialogManager::Instance().GetActiveDialog());
    result->OnClaimClick();
    Seconds(4);
    EXPECT_FALSE(result->CanHandleBackButton());
    Seconds(2);
    ASSERT_TRUE(result);
    EXPECT_TRUE(result->CanHandleBackButton());
    EXPECT_EQ(LeagueTest::Coins(), before);
    result->OnClaimClick();
    Seconds(8);
    EXPECT_THAT(Open(), ElementsAre());
    EXPECT_EQ(LeagueTest::Coins(), before + 500);
    TakeErrors();
}

}  // namespace
