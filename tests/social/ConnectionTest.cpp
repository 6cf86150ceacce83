/*
 * Checks how the game reaches the chat server, stays with it and returns after a loss. The tests
 * decide whether the server is there, whether it knows the player and how it answers, then start
 * the game and let time pass. Each attempt to connect leaves an entry in a list of addresses, so
 * the tests can tell where the game went and how often. The state of the social page shows what
 * the player would see meanwhile.
 */
#include "game/backend/status/ServerFeatures.h"
#include "game/core/identity/UserIdHelper.h"
#include "tests/Server.h"
#include "tests/social/PlayedChat.h"

using namespace game;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

namespace {

struct ConnectionTest : tests::PlayedChat {};

TEST_F(ConnectionTest, ReturnsToThePlayersTeam)
{
    StartInTeam();
    EXPECT_EQ(Social().State(), SocialState::JoinedToTeam);
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 7);
    EXPECT_EQ(UserIdHelper::Instance().NickName(), "Mira");
    EXPECT_EQ(Social().JoinedTeam()->Members.size(), 2u);
    // Just the other member, without the player himself.
    EXPECT_EQ(Social().CurrentSession()->OnlineUsers, std::set<std::int64_t>{2});

    // A connection that is lost comes back by itself, and so does he.
    Cut();
    Frames(1);
    EXPECT_EQ(Social().JoinedTeam(), nullptr);
    Seconds(8);
    EXPECT_EQ(Social().State(), SocialState::JoinedToTeam);
    // The first connection and one more, so the first attempt to return succeeded.
    EXPECT_EQ(addresses.size(), 2u);
}

TEST_F(ConnectionTest, ShowsWhatComesOfTheLogin)
{
    struct Case {
        const char* what;
        std::function<void()> prepare;
        SocialState state;
    };
    // The cases build on each other: the missing user stays into the third case, and the fourth
    // puts him back. What is reset for each round is the team and whether he is known.
    const Case cases[] = {
        {"without a team", [] {}, SocialState::NotJoinedToAnyTeam},
        {"without a name", [&] { user = nullptr; }, SocialState::NotJoinedToAnyTeam},
        {"not known", [&] { isKnown = false; }, SocialState::NoConnection},
        {"not let in again",
         [&] {
             user = Member(UserId, "Mira");
             answers[Commands::RequestJoinTeam] = [](auto&) { return Refusal(SocialError::Kicked); };
         },
         SocialState::NotJoinedToAnyTeam},
    };
    Seconds(5);  // long after the start
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        UserIdHelper::Instance().UpdateUserTeam(7, "Bees", 2);
        isKnown = true;
        each.prepare();
        Start();
        EXPECT_EQ(Social().State(), each.state);
        // The game still believed in team 7, and the login has to correct that. Without a user the
        // server says nothing about a team, so that case is left out.
        if (each.state == SocialState::NotJoinedToAnyTeam && !user.is_null())
            EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
    }
}

TEST_F(ConnectionTest, ATeamMeetsOnOneServer)
{
    UserIdHelper::Instance().UpdateUserTeam(7, "Bees", 2);
    for (int i = 0; i < 4; ++i)
        Settings::Set("chatHost" + std::to_string(i + 1), "shard" + std::to_string(i));
    Start();
    // Team 7 with four hosts comes to shard3, which fits 7 % 4 = 3 counted from 0, so all its
    // members meet there.
    EXPECT_THAT(addresses.back(), EndsWith("wss://shard3/socket.io/?EIO=4&transport=websocket"));
    SocialHelper::RefreshUser();
    // The login has found no team by now, so it doesn't matter which of the hosts is taken.
    EXPECT_THAT(addresses.back(), HasSubstr("wss://shard"));
    ServerFeatures::Instance().SingleConnectionEndpoint = true;
    UserIdHelper::Instance().UpdateUserTeam(1234, "Bees", 2);
    SocialHelper::RefreshUser();
    // With a single endpoint the id of the team becomes the path.
    EXPECT_THAT(addresses.back(), HasSubstr("ws://localhost:1/1234?"));
    // The settings aren't part of the fixture, so the hosts are emptied again. The checks above
    // don't end the test when they fail, so this is reached.
    for (int i = 0; i < 4; ++i)
        Settings::Set("chatHost" + std::to_string(i + 1), "");
}

TEST_F(ConnectionTest, FollowsToAnotherServerAndGoesOnThere)
{
    Start();
    std::vector<SocialState> shown;
    auto listening = Social().StateChanged.ListenFor([&](SocialState state) { shown.push_back(state); });
    auto usual = answers[Commands::RequestJoinTeam];
    answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
        // The number of connections tells which server is being asked: the first sends the player
        // on, the second lets him join. The request made before the move has to be answered after
        // it.
        return addresses.size() == 1 ? Refusal(SocialError::OtherHost, {{"host", "127.0.0.1:2"}}) : usual(arguments);
    };
    auto joined = Social().JoinToTeam(9, {});
    Seconds(1);
    EXPECT_TRUE(joined.Answer());
    EXPECT_THAT(addresses.back(), HasSubstr("ws://127.0.0.1:2/socket.io/"));
    EXPECT_EQ(Social().JoinedTeam()->Id, 9);

    // Not for ever, and never to a stranger in the clear.
    answers[Commands::RequestLeaveTeam] = [](auto&) {
        return Refusal(SocialError::OtherHost, {{"host", "127.0.0.1:3"}});
    };
    // The server has to know the new team, or the game would lose it when it connects again.
    user["teamId"] = 9;
    Seconds(6);
    auto left = Social().RequestLeaveTeam();
    Seconds(5);
    EXPECT_TRUE(left.Ended()->IsDone());
    EXPECT_FALSE(left.Answer());
    // Each server names another one here. The request ends without an answer after a few moves.
    EXPECT_LE(addresses.size(), 5u);
    const std::size_t before = addresses.size();
    answers[Commands::RequestLeaveTeam] = [](auto&) {
        return Refusal(SocialError::OtherHost, {{"host", "example.org"}});
    };
    left = Social().RequestLeaveTeam();
    Seconds(1);
    EXPECT_TRUE(left.Ended()->IsDone());
    // This host isn't on the same machine, so the request fails without a new connection.
    EXPECT_EQ(addresses.size(), before);
}

TEST_F(ConnectionTest, TellsMaintenanceUntilThePlayerComesBack)
{
    // Gives the same answer to whatever is asked, which the game takes for maintenance.
    tests::Server server([](const std::string&) { return tests::Server::Ok("{\"error\":99}"); });
    Settings::Set("AdministrationAddress", server.Url());
    isThere = false;
    Start();
    Seconds(15);
    EXPECT_EQ(Social().State(), SocialState::Maintenance);
    const std::size_t attempts = addresses.size();
    Seconds(30);
    // No attempt is made during maintenance until the pause below brings the player back.
    EXPECT_EQ(addresses.size(), attempts);
    isThere = true;
    engine::FrameLoop::SetPaused(true);
    engine::FrameLoop::SetPaused(false);
    Seconds(1);
    EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
}

TEST_F(ConnectionTest, TellsMaintenanceThatBeginsWhileThePlayerIsThere)
{
    tests::Server server([](const std::string&) { return tests::Server::Ok("{\"error\":99}"); });
    Settings::Set("AdministrationAddress", server.Url());
    StartInTeam();
    Seconds(20);
    isThere = false;
    Cut();
    Seconds(8);
    EXPECT_EQ(Social().State(), SocialState::Maintenance);
}

/// Whatever keeps a login from leading anywhere: nobody is asked all the time.
TEST_F(ConnectionTest, ComesBackMoreAndMoreSlowly)
{
    // A copy of the good answer, taken before the faults replace it. Each round ends by repairing
    // what its fault has broken.
    const auto join = answers[Commands::RequestJoinTeam];
    const std::pair<const char*, std::function<void()>> faults[] = {
        {"a join without data",
         [&] { answers[Commands::RequestJoinTeam] = [](auto&) { return Json::array({nullptr}); }; }},
        {"always another server",
         [&] {
             answers[Commands::RequestJoinTeam] = [](auto&) {
                 return Refusal(SocialError::OtherHost, {{"host", "127.0.0.1:2"}});
             };
         }},
        {"a refused login", [&] { isKnown = false; }},
        {"no teams to join", [&] { user["teamId"] = 0; }},
    };
    for (auto& [fault, begin] : faults) {
        SCOPED_TRACE(fault);
        begin();
        addresses.clear();
        Start();
        // The page asks for teams as soon as there is no other.
        auto asking = Social().StateChanged.ListenFor([&](SocialState state) {
            if (state == SocialState::NotJoinedToAnyTeam) Social().FetchSuggestedTeams();
        });
        // Start may have led to this state before anyone listened, so the first question is asked
        // by hand.
        if (Social().State() == SocialState::NotJoinedToAnyTeam) Social().FetchSuggestedTeams();
        // An answer without data makes the game connect anew, which keeps the fault going when the
        // login itself succeeds.
        answers[Commands::RequestSuggestTeam] = [](auto&) { return Json::array({nullptr}); };
        Seconds(120);
        EXPECT_GE(addresses.size(), 4u);
        // In 120 seconds that is one attempt in 10 to 30 seconds on average: neither giving up nor
        // asking without a pause.
        EXPECT_LE(addresses.size(), 12u);

        answers[Commands::RequestJoinTeam] = join;
        isKnown = true;
        user["teamId"] = 7;
        // The pauses have grown by now, so the next attempt may take up to a minute.
        ASSERT_TRUE(RunUntil([&] { return Social().JoinedTeam() != nullptr; }, 62));
        // The connection has to hold for a while before the pauses start from the beginning. The
        // next loss is then followed by an attempt within 0.2 seconds.
        Seconds(6);
        const std::size_t before = addresses.size();
        answers[Commands::RequestSuggestTeam] = [](auto&) { return Json::array({nullptr}); };
        Social().FetchSuggestedTeams();
        Seconds(0.2);
        EXPECT_EQ(addresses.size(), before + 1) << "the first way back is at once again";
        EXPECT_TRUE(Social().JoinedTeam());
    }
}

TEST_F(ConnectionTest, WithoutAServerThePageSaysSoAndKeepsTrying)
{
    isThere = false;
    Start();
    EXPECT_EQ(Social().State(), SocialState::Loading);
    Seconds(12);
    EXPECT_EQ(Social().State(), SocialState::NoConnection);
    isThere = true;
    Seconds(8);
    EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
}

TEST_F(ConnectionTest, SaysSoWhenTheDeviceGoesOfflineWhileItConnects)
{
    // Never reports that it is open, closed or failed, so just the passing of time can end the
    // attempt.
    struct Silent : engine::WebSocket {
        void Send(std::string) override {}
    };
    SocialSession::transport = [](auto, auto) { return std::make_unique<Silent>(); };
    Start();
    Settings::Set("AdministrationAddress", "");
    Seconds(12);
    EXPECT_EQ(Social().State(), SocialState::NoConnection);
}

TEST_F(ConnectionTest, TriesAgainWhenTheServerHasntLetHimIn)
{
    Seconds(5);  // long after the start
    isKnown = false;
    Start();
    EXPECT_EQ(Social().State(), SocialState::NoConnection);
    isKnown = true;
    user["teamId"] = 7;
    // Puts the bad answer in place and keeps the good one for later. Being throttled without data
    // doesn't count as joined.
    auto join = std::exchange(answers[Commands::RequestJoinTeam], [&](auto&) {
        Say(Commands::Throttled);
        return Json::array();
    });
    Seconds(32);
    EXPECT_EQ(Social().State(), SocialState::NoConnection);
    answers[Commands::RequestJoinTeam] = [&](auto& arguments) {
        // Comes before the real answer and must not make the join fail.
        Say(Commands::Throttled);  // meant for another request
        return join(arguments);
    };
    Seconds(32);
    EXPECT_EQ(Social().State(), SocialState::JoinedToTeam);
}

TEST_F(ConnectionTest, StartsFromLevelTwentyOnWithAnAccount)
{
    LogIn(0);
    Start();
    EXPECT_EQ(Social().CurrentSession(), nullptr);
    LogIn(UserId);
    SocialHelper::RefreshUser();
    Seconds(1);
    EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);

    // Level 19 has to be the only one saved, so the earlier levels go first.
    LevelHelper::Instance().Reset();
    LevelHelper::Instance().SaveOrUpdateLevel(19, 1000, 3);
    Start();
    EXPECT_EQ(Social().State(), SocialState::TooEarly);
    EXPECT_EQ(Social().CurrentSession(), nullptr);
}

}  // namespace
