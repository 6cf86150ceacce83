/*
 * Plays the team chat against a socket server whose answers and events the tests write themselves.
 * Answers to a command lie in a table that a test may wrap or replace before the game joins, while
 * events are pushed to the connected game at a moment of the test's choice. Messages go through
 * the session into the chat of the team, whose list and signals for removed and lost texts are
 * then compared. The history in a join answer runs from the newest to the oldest message, but the
 * chat shows the oldest first.
 */
#include "game/core/identity/UserIdHelper.h"
#include "tests/social/PlayedChat.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct ChatTest : tests::PlayedChat {
    // Whatever is in "more" stands beside the body at the top level, such as the sender or the
    // message that a help belongs to.
    static Json Message(int type, const std::string& id, const Json& body, const Json& more = Json::object())
    {
        Json message = more;
        message["type"] = type;
        message["id"] = id;
        message["msg"] = body;
        return message;
    }
    // The helpers are merged into the request itself as rep1 to rep5. With five of them it is
    // fulfilled.
    static Json Asks(std::int64_t id, const std::string& message, const Json& helpers = Json::object())
    {
        Json request = helpers;
        request["id"] = id;
        request["msgId"] = message;
        return request;
    }
    // Waits two frames so that the event has arrived. Tests that push many messages call Say
    // directly and wait once at the end.
    void Hears(const Json& message)
    {
        Say(Commands::DoShowMessage, Json::array({message}));
        Frames(2);
    }
    std::vector<std::string> Shown()
    {
        std::vector<std::string> ids;
        for (auto& message : Social().Chat().Messages())
            ids.push_back(message.Id);
        return ids;
    }
};

TEST_F(ChatTest, KeepsWhatWasSaidAndOneRequestForLivesOfEach)
{
    auto join = answers[Commands::RequestJoinTeam];
    answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
        Json joined = join(arguments);
        const Json completed{{"rep1", 1}, {"rep2", 2}, {"rep3", 3}, {"rep4", 4}, {"rep5", 5}};
        // The team already knows this request with five helpers, so message "b" in the history,
        // which asks for the same one, must not appear.
        joined[1]["team"]["loadedHelps"] = {{"3", Asks(3, "3_3", completed)}};
        // Is pushed before the join is answered, and must neither get lost nor come before the
        // older history.
        Say(Commands::DoShowMessage, Json::array({Message(0, "d", "said meanwhile")}));
        // The types 12 and 8 leave no line in the chat, which is why "x" and "y" are missing
        // below.
        joined[1]["history"] = {Message(0, "c", "newest"), Message(4, "b", Asks(3, "3_3")), Message(12, "x", "?"),
                                Message(8, "y", 2), Message(0, "a", "oldest")};
        return joined;
    };
    StartInTeam();
    Hears(Message(0, "c", "newest"));  // on its way when he joined
    EXPECT_THAT(Shown(), ElementsAre("a", "c", "d"));

    Hears(Message(4, "h1", Asks(2, "10_1")));
    EXPECT_EQ(Social().Chat().HelpableCount(), 1);
    Hears(Message(4, "h2", Asks(2, "11_1")));
    Hears(Message(4, "h3", Asks(UserId, "12_1")));
    // The second request of player 2 takes the place of his first, so "h1" is gone. The player's
    // own "h3" is shown, but he can't help himself and the count stays at 1.
    EXPECT_THAT(Shown(), ElementsAre("a", "c", "d", "h2", "h3"));
    EXPECT_EQ(Social().Chat().HelpableCount(), 1);

    const int reads = CountOf(Commands::RequestReadInbox);
    // A help has no id of its own here. It names the message that asked as "dependant" and brings
    // the whole state of the request along.
    auto helped = [](std::int64_t who, const std::string& request, const Json& state) {
        return Message(5, "", {{"lifeRequest", state}, {"helper", who}, {"helperNick", "Leo"}},
                       {{"dependant", request}});
    };
    Hears(helped(2, "h3", Asks(UserId, "12_1", {{"rep1", 2}})));
    EXPECT_EQ(CountOf(Commands::RequestReadInbox), reads + 1);  // the life waits there
    EXPECT_EQ(Social().JoinedTeam()->Members.at(2).HelpCount, 1);
    Hears(helped(UserId, "h2", Asks(2, "11_1", {{"rep1", UserId}})));
    // He has helped once and can't again, but the request stays in view until others fill it.
    EXPECT_EQ(Social().Chat().HelpableCount(), 0);
    EXPECT_THAT(Shown(), ElementsAre("a", "c", "d", "h2", "h3"));
    Hears(helped(9, "h2", Asks(2, "11_1", {{"rep1", 1}, {"rep2", 2}, {"rep3", 3}, {"rep4", 4}, {"rep5", 5}})));
    // A fulfilled request may stay for about a second before it goes.
    Seconds(1.1);
    EXPECT_THAT(Shown(), ElementsAre("a", "c", "d", "h3"));
}

TEST_F(ChatTest, WhoAsksForLivesAgainIsStillSeen)
{
    const Json full{{"rep1", 1}, {"rep2", 2}, {"rep3", 3}, {"rep4", 4}, {"rep5", 5}};
    const Json helped =
        Message(5, "5", {{"lifeRequest", Asks(2, "10_2", full)}, {"helper", 5}}, {{"dependant", "first"}});
    auto join = answers[Commands::RequestJoinTeam];
    answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
        Json joined = join(arguments);
        // From the newest: a new request, then the help that fulfilled the old one, then the old
        // one itself. Just the new one may remain.
        joined[1]["history"] = {Message(4, "again", Asks(2, "11_2")), helped, Message(4, "first", Asks(2, "10_2"))};
        return joined;
    };
    StartInTeam();
    Seconds(2);
    EXPECT_THAT(Shown(), ElementsAre("again"));
    Hears(helped);  // late
    Seconds(2);
    // The late help is for 10_2 and the open request is 11_2. Being from the same player isn't
    // enough to remove it.
    EXPECT_THAT(Shown(), ElementsAre("again"));
}

TEST_F(ChatTest, AFulfilledRequestGoesAlsoWithoutTheMessageThatAsked)
{
    auto helped = [](const std::string& id, const Json& helpers) {
        return Message(5, id, {{"lifeRequest", Asks(2, "10_2", helpers)}, {"helper", 5}}, {{"dependant", "gone"}});
    };
    Json helpers{{"rep1", 1}, {"rep2", 3}, {"rep3", 4}, {"rep4", 5}};
    StartInTeam();
    Hears(helped("fourth", helpers));
    // The message that asked isn't there, so the help itself stands in for the request. The fifth
    // helper then removes this line and adds none.
    EXPECT_THAT(Shown(), ElementsAre("fourth"));
    std::vector<std::string> removed;
    auto listening = Social().Chat().Removed.ListenFor([&](const std::string& id) { removed.push_back(id); });
    helpers["rep5"] = 6;
    Hears(helped("fifth", helpers));
    Seconds(1.1);
    EXPECT_THAT(Shown(), ElementsAre());
    EXPECT_THAT(removed, ElementsAre("fourth"));
}

TEST_F(ChatTest, GivesBackWhatWasLostWithTheConnection)
{
    auto own = [](const std::string& id, const std::string& text) { return Message(0, id, text, {{"fid", UserId}}); };
    // Has the same text as something sent later. A match by text alone would take that for
    // delivered.
    Json history = Json::array({own("1", "hello")});
    auto join = answers[Commands::RequestJoinTeam];
    answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
        Json joined = join(arguments);
        joined[1]["history"] = history;
        return joined;
    };
    StartInTeam();
    std::vector<std::string> lost;
    auto listening = Social().Chat().Lost.ListenFor([&](const std::string& text) { lost.push_back(text); });
    auto say = [&](std::initializer_list<const char*> texts) {
        for (const char* text : texts)
            Social().SendChatMessage(text);
    };
    say({"heard"});
    Hears(own("2", "heard"));
    // New messages go to the front, as the server tells the newest first. The answer above holds
    // the list by reference and so sees what is added before the cut.
    history.insert(history.begin(), own("2", "heard"));
    say({"taken", "hello", "never heard"});
    history.insert(history.begin(), own("3", "taken"));
    Cut();
    Seconds(8);
    ASSERT_TRUE(Social().JoinedTeam());
    // On the return "taken" is found in the history. The "hello" there is the old one with id 1,
    // so the new one counts as lost, and both lost texts come back as one, joined by a space.
    EXPECT_THAT(lost, ElementsAre("hello never heard"));

    say({"too fast"});
    Say(Commands::Throttled);
    // Being throttled gives the text back without a new connection.
    Frames(2);
    EXPECT_EQ(lost.back(), "too fast");
    say({"lost with the team"});
    user["teamId"] = 0;
    Cut();
    Seconds(8);
    user["teamId"] = 7;
    SocialHelper::RefreshUser();
    Seconds(1);
    EXPECT_TRUE(Social().JoinedTeam());
    // The player had no team when he came back, so the last text is dropped and isn't given to the
    // team he joins later.
    EXPECT_EQ(lost.size(), 2u);
    TakeErrors();
}

/// The page still shows the team then: the connection is usually there again in a moment.
TEST_F(ChatTest, GivesBackWhatWasSaidWithoutAConnectionRightAfterAReturn)
{
    StartInTeam();
    std::vector<std::string> lost;
    auto listening = Social().Chat().Lost.ListenFor([&](const std::string& text) { lost.push_back(text); });
    Cut();
    Frames(3);
    ASSERT_EQ(Social().State(), SocialState::JoinedToTeam);
    // The state still says joined while there is no team to send to. A text from this gap has to
    // be kept until the connection is back, and is then given back instead of sent.
    ASSERT_FALSE(Social().JoinedTeam());
    Social().SendChatMessage("back again");
    Seconds(4);
    ASSERT_TRUE(Social().JoinedTeam());
    EXPECT_THAT(lost, ElementsAre("back again"));
    TakeErrors();
}

TEST_F(ChatTest, WhatTheServerHasAlteredIsNotLost)
{
    auto own = [](const std::string& id, const std::string& text) { return Message(0, id, text, {{"fid", UserId}}); };
    StartInTeam();
    std::vector<std::string> lost;
    auto listening = Social().Chat().Lost.ListenFor([&](const std::string& text) { lost.push_back(text); });
    for (const char* text : {"darn it", "darn again", "never heard"})
        Social().SendChatMessage(text);
    // The text differs from what was sent, so own messages are matched by their order. Ids 1 and 2
    // answer for the first two texts, and the third is left over.
    Hears(own("1", "**** it"));
    Hears(own("1", "**** it"));  // counts once
    auto join = answers[Commands::RequestJoinTeam];
    answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
        Json joined = join(arguments);
        Say(Commands::DoShowMessage, Json::array({own("2", "**** again")}));  // and so does this one
        joined[1]["history"] = {own("2", "**** again"), own("1", "**** it")};
        return joined;
    };
    Cut();
    Seconds(8);
    EXPECT_THAT(lost, ElementsAre("never heard"));
    TakeErrors();
}

TEST_F(ChatTest, FollowsWhoComesAndGoes)
{
    StartInTeam();
    // Belongs to the present connection, so the test must not cut it while this is in use.
    const Team& team = *Social().JoinedTeam();
    const auto& online = Social().CurrentSession()->OnlineUsers;
    // The types as the checks show them: 7 joins the team, 6 comes online, 3 goes offline, 1
    // leaves the team and 8 names the leader. Just joining and leaving add a line to the chat.
    Hears(Message(7, "1", Member(5, "Neo")));
    EXPECT_EQ(team.Count, 3);
    EXPECT_FALSE(online.contains(5));
    requests.clear();
    for (int i = 0; i < 20; ++i)
        Hears(Message(6, "2", Member(5, "Neo")));
    EXPECT_LE(requests.size(), 1u) << "nobody makes the game ask all the time";
    EXPECT_TRUE(online.contains(5));
    Hears(Message(4, "3", Asks(5, "1_1")));
    Hears(Message(3, "4", Member(5, "Neo")));
    EXPECT_FALSE(online.contains(5));
    Hears(Message(1, "5", Member(5, "Neo")));
    EXPECT_EQ(team.Count, 2);
    // The request "3" went together with the player who asked.
    EXPECT_THAT(Shown(), ElementsAre("1", "5"));
    EXPECT_FALSE(Social().IsLeader());
    Hears(Message(8, "6", UserId));
    EXPECT_TRUE(Social().IsLeader());
    EXPECT_THAT(Shown(), ElementsAre("1", "5"));
}

/// Whoever writes all the time only replaces his own words.
TEST_F(ChatTest, ForgetsWhatIsLongPast)
{
    StartInTeam();
    const int most = TeamChat::MostMessages;
    std::vector<std::string> removed;
    auto listening = Social().Chat().Removed.ListenFor([&](const std::string& id) { removed.push_back(id); });
    for (int i = 0; i < most + 2; ++i)
        Say(Commands::DoShowMessage, Json::array({Message(0, std::to_string(i), "hello")}));
    Frames(2);
    EXPECT_EQ(Shown().size(), TeamChat::MostMessages);
    // Two more than fit in, so the two oldest go, and each removal is told.
    EXPECT_THAT(removed, ElementsAre("0", "1"));
}

TEST_F(ChatTest, AnOpenRequestForLivesOutlastsAnyTalk)
{
    const int most = TeamChat::MostMessages;
    Json history = Json::array();
    for (int i = 0; i < most + 2; ++i)
        history.push_back(Message(0, "old " + std::to_string(i), "hello"));
    // The last in the history is the oldest message, the first to go if it were ordinary talk.
    history.push_back(Message(4, "asked", Asks(2, "10_2")));
    answers[Commands::RequestJoinTeam] = [&](const Json&) { return Joined(TeamOf(7, {Member(2, "Oma")}), history); };
    StartInTeam();
    EXPECT_EQ(Shown().size(), TeamChat::MostMessages);
    EXPECT_EQ(Shown().front(), "asked");

    Hears(Message(4, "asked too", Asks(3, "11_3")));
    for (int i = 0; i < most; ++i)
        Say(Commands::DoShowMessage, Json::array({Message(0, std::to_string(i), "hello")}));
    Frames(2);
    EXPECT_EQ(Shown().size(), TeamChat::MostMessages);
    // Both requests are still there after as many new messages as the chat holds. They take up
    // room, so the total stays at the limit.
    EXPECT_EQ(Social().Chat().HelpableCount(), 2);
}

/// Whatever a server or a player writes.
TEST_F(ChatTest, OutlivesNonsense)
{
    StartInTeam();
    std::string umlauts;
    for (int i = 0; i < 600; ++i)
        umlauts += "ü";
    Hears(Message(0, "long", umlauts));
    // 600 letters of two bytes make 1200 bytes. The limit of 1024 keeps 512 whole letters.
    EXPECT_EQ(Social().Chat().Messages().back().Message.size(), 1024u);

    const Json oddities[] = {nullptr,
                             7,
                             "text",
                             Json::array(),
                             {{"type", "x"}},
                             {{"type", 5}},
                             {{"type", 1}, {"msg", 3}},
                             {{"type", 9}, {"msg", {{"user", nullptr}}}},
                             {{"type", 1e300}},
                             {{"id", 1}, {"fid", -1}}};
    for (auto event : {Commands::DoShowMessage, Commands::DoBeKicked, Commands::DoInformNewRequest,
                       Commands::DoListRequests, Commands::ResponseReadInbox, Commands::ResponseOnlineUsers,
                       Commands::ResponseJoinTeam, Commands::ResponseLeaveTeam, Commands::ResponseCreateTeam,
                       Commands::ResponseKickUser, Commands::ResponseHelpUser, Commands::Throttled})
        for (const Json& oddity : oddities) {
            Say(event, Json::array({oddity}));
            // Answers carry their data in the second place, after an error that is null here, so
            // each oddity is tried there too.
            Say(event, Json::array({nullptr, oddity}));
            Frames(2);
        }
    Say(Commands::DoAuthenticateResult, Json::array({"yes"}));
    Frames(2);
    TakeErrors();
    SocialHelper::RefreshUser();
    Seconds(1);
    EXPECT_EQ(Social().State(), SocialState::JoinedToTeam);
}

TEST_F(ChatTest, SendsPlainTextOnly)
{
    StartInTeam();
    for (const char* text : {"  hello <b>you</b>", "<b> </b>", "", "1 < 2"})
        Social().SendChatMessage(text);
    std::vector<std::string> sent;
    for (auto& event : heard)
        if (event.name == Commands::RequestMsg) sent.push_back(event.arguments[0]);
    // Tags go but spaces at the start stay. What is empty or blank without its tags isn't sent,
    // and a single "<" is no tag.
    EXPECT_THAT(sent, ElementsAre("  hello you", "1 < 2"));
}

TEST(ChatRecordsTest, TellsHowLongAgo)
{
    engine::Clock::UseVirtual(1'000'000);
    // At most the two largest units are told and a zero is left out: 86400 + 3601 seconds are 1 d
    // 1 h 0 m 1 s, of which "1 d 1 h" remains.
    const std::pair<int, const char*> ages[] = {
        {0, ""},         {59, "59 s ago"}, {61, "1 m 1 s ago"}, {3600, "1 h ago"}, {86400 + 3601, "1 d 1 h ago"},
        {120, "2 m ago"}};
    for (auto [age, text] : ages) {
        ChatMessage message;
        message.ReceivedDate = 1'000'000 - age;
        EXPECT_EQ(message.DateAsAgoText(), text);
    }
    LifeRequest request;
    // The order is the number before the underscore, and 0 if there is no underscore or no number
    // before it.
    for (auto [id, order] : {std::pair{"123_45", 123}, {"12345", 0}, {"x_1", 0}}) {
        request.MsgId = id;
        EXPECT_EQ(request.MsgOrder(), order);
    }
}

}  // namespace
