/*
 * Plays team actions against a scripted server and checks what the game believes, pays and
 * remembers afterwards. `answers` maps a command to its reply, and a command without an entry is
 * met with silence; `user` is what the next login tells, `Cut` breaks the line, and `isThere`
 * decides whether the server can be reached. When an answer is lost, the game can't know what the
 * server did, so tests set `user["teamId"]` to what the server would have done and let the next
 * login settle it. Time moves on by `Frames`, `Seconds` and `RunUntil`, so an action has to be
 * given time before its result is checked.
 */
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/inbox/ResetManager.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/social/actions/ChangeTeamAction.h"
#include "game/social/teams/TeamMembership.h"
#include "tests/social/PlayedChat.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Begins with 500 coins, the base of the sums below: a new team costs 100, and helping somebody
// brings 1.
struct ActionsTest : tests::PlayedChat {
    ActionsTest() { InventoryHelper::Instance().SetItemAmount(InventoryItemType::Coins, 500, Sync::Known); }
    static int Coins() { return InventoryHelper::Instance().CachedCoin(); }
};

// Takes the question by value, because the routine goes on after its caller has returned.
Routine AreFound(Question<std::optional<SocialHelper::Teams>> teams, std::function<void(bool)> answer)
{
    answer((co_await teams).has_value());
}

// Turns a search for teams into a yes or no, so that searches fit into the same table as the other
// actions. An empty optional counts as no.
Question<bool> Found(Question<std::optional<SocialHelper::Teams>> teams)
{
    Question<bool> found;
    RoutineRunner::Instance().Start(AreFound(std::move(teams), found.Answerer()), nullptr);
    return found;
}

/// Whatever a player asks for, and whatever goes wrong: it ends, nothing has changed, and nothing turns any more.
TEST_F(ActionsTest, WhatFailsEndsAndChangesNothing)
{
    StartInTeam();
    // Somebody has to be waiting to be let in, or the answer to request 5 in the table would have
    // nothing to act on.
    Say(Commands::DoInformNewRequest, {{{"id", 5}, {"nick", "Neo"}}});
    Frames(2);
    using Ask = std::function<Question<bool>()>;
    // Pairs the command whose reply is spoiled with the action that sends it. A change of teams
    // begins by leaving, which is why it stands under the leave command.
    const std::pair<const char*, Ask> asks[] = {
        {Commands::RequestJoinTeam, [&] { return Social().JoinToTeam(9, {}); }},
        {Commands::RequestLeaveTeam, [&] { return Social().RequestLeaveTeam(); }},
        {Commands::RequestLeaveTeam, [&] { return Social().ChangeTeam(9, {}); }},
        {Commands::RequestCreateTeam, [&] { return Social().RequestCreateTeam({.Name = "Ants"}); }},
        {Commands::RequestSuggestTeam, [&] { return Found(Social().FetchSuggestedTeams()); }},
        {Commands::RequestSearchTeam, [&] { return Found(Social().RequestSearchTeams("ant")); }},
        {Commands::RequestTeamEdit, [&] { return Social().EditTeamRequest("new", 50, true); }},
        {Commands::RequestKickUser, [&] { return Social().KickUser(2); }},
        {Commands::RequestAcceptJoin, [&] { return Social().AnswerJoinRequest(5, true); }},
        {Commands::RequestAskHelp, [&] { return Social().AskForLives(); }},
        {Commands::RequestHelpUser, [&] { return Social().HelpUser(2); }},
    };
    // A null function means that no reply comes. "silent" leaves the line open and "cut" breaks
    // it.
    const std::pair<const char*, std::function<Json(const Json&)>> ends[] = {
        {"refused", [](auto&) { return Refusal(4711); }},
        {"a refusal that can't be read", [](auto&) { return Json::array({"no"}); }},
        {"without data", [](auto&) { return Json::array({nullptr}); }},
        {"nonsense", [](auto&) { return Json::array({nullptr, "?"}); }},
        {"silent", nullptr},
        {"cut", nullptr},
    };
    for (auto& [request, ask] : asks)
        for (auto& [end, answer] : ends) {
            // Edits and lives carry nothing that has to be there.
            const bool isAnswered = answer && end != ends[0].first && end != ends[1].first;
            // `isAnswered` is true for "without data" and "nonsense". For these three commands
            // such a reply counts as success, so 6 of the 66 combinations are left out. The names
            // are compared as pointers, which works because both sides come from the same array.
            if (isAnswered && (request == Commands::RequestTeamEdit || request == Commands::RequestAskHelp ||
                               request == Commands::RequestAcceptJoin))
                continue;
            SCOPED_TRACE(std::string(request) + ", " + end);
            // The round before may have cost the connection, so this waits until the player is
            // back in his team.
            ASSERT_TRUE(RunUntil([&] { return Social().JoinedTeam() != nullptr; }, 20));
            Seconds(5.1);  // so that the next way back is at once
            // Looking up a command that has no entry creates an empty one. It is removed again at
            // the end of the round, or the server would seem to have a reply.
            auto usual = answers[request];
            if (answer)
                answers[request] = answer;
            else
                answers.erase(request);
            heard.clear();
            const std::size_t connections = addresses.size();
            auto asked = ask();
            Frames(3);
            // Some bad replies make the game log in again at once. Its requests and waiting state
            // then belong to the new connection and say nothing about the action.
            if (addresses.size() == connections) {  // otherwise the game already finds out what was done
                EXPECT_EQ(CountOf(request), 1);
                // The game shows that it is waiting just in the two cases without a reply.
                EXPECT_EQ(Social().IsWaiting(), !answer);
            }
            if (std::string(end) == "cut") Cut();
            // A request that is never answered must have been given up within 16 seconds. The
            // other cases are decided almost at once.
            Seconds(std::string(end) == "silent" ? 16 : 0.1);
            // Who changes teams may have left all the same. The next login tells.
            if (&ask == &asks[2].second) RunUntil([&] { return asked.Ended()->IsDone(); }, 10);
            // Ended and answered are two things: the question is over, but it has not come true.
            EXPECT_TRUE(asked.Ended()->IsDone());
            EXPECT_FALSE(asked.Answer());
            EXPECT_EQ(Coins(), 500);
            EXPECT_EQ(UserIdHelper::Instance().TeamId(), 7);
            // Asking for lives starts a countdown before the reply is there, so a failure has to
            // take it back to 0.
            EXPECT_EQ(Social().Chat().SecondsLeftForAskLife(), 0);
            answers[request] = usual;
            if (!usual) answers.erase(request);
            // The team is looked at after the game has found its way back. Two members mean that
            // nobody was removed or let in, and the empty description that the edit did not stick.
            ASSERT_TRUE(RunUntil([&] { return Social().JoinedTeam() && !Social().IsWaiting(); }, 20));
            EXPECT_EQ(Social().JoinedTeam()->Members.size(), 2u);
            EXPECT_EQ(Social().JoinedTeam()->Desc, "");
        }
}

/// The server has let the player go, and the game never hears of it.
TEST_F(ActionsTest, WhatWasDoneWithoutAnAnswerIsSeenSoon)
{
    // Silence, a refusal and a reply without data: three ways for the game not to learn that the
    // leave has worked.
    const std::function<Json(const Json&)> ends[] = {nullptr, [](auto&) { return Refusal(1); },
                                                     [](auto&) { return Json::array({nullptr}); }};
    for (auto& answer : ends) {
        user["teamId"] = 7;
        Start();
        ASSERT_TRUE(Social().JoinedTeam());
        answers[Commands::RequestLeaveTeam] = answer;
        if (!answer) answers.erase(Commands::RequestLeaveTeam);
        // Changed before the request goes out, so a login at any later moment already finds him
        // without a team.
        user["teamId"] = 0;
        auto left = Social().RequestLeaveTeam();
        // Long enough for the silent request to be given up and for the login that follows.
        Seconds(17);
        // The action itself counts as failed, although state and team id show that he is out.
        EXPECT_FALSE(left.Answer());
        EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
        EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
    }
}

/// Only who has made the team or was let in is in it already, as the next login tells.
TEST_F(ActionsTest, AnUnknownErrorToAJoinByHandLeavesTheConnectionAlone)
{
    answers[Commands::RequestJoinTeam] = [](const Json&) { return Refusal(4711); };
    LogManager::Enabled = true;
    // The number is how many new connections the refusal may cause. After CREATE or ACCEPT the
    // player may already be a member, so the game logs in once to find out; after the other two it
    // stays connected.
    const std::pair<const char*, std::size_t> cases[] = {
        {JoinOrigin::JOIN, 0}, {JoinOrigin::CHANGE, 0}, {JoinOrigin::CREATE, 1}, {JoinOrigin::ACCEPT, 1}};
    for (auto [type, logins] : cases) {
        SCOPED_TRACE(type);
        Start();
        const std::size_t before = addresses.size();
        auto joined = Social().JoinToTeam(9, {.Type = type});
        Seconds(2);
        EXPECT_FALSE(joined.Answer());
        EXPECT_EQ(addresses.size() - before, logins);
        EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
        EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("Can not join to team. Error no: 4711")));
    }
}

TEST_F(ActionsTest, TheTeamsScoreDoesNotOverflow)
{
    // The two members together have 31 more than an int can hold, so the sum must stop at the
    // largest value and not wrap below zero.
    constexpr int Most = std::numeric_limits<int>::max();
    answers[Commands::RequestJoinTeam] = [](const Json&) {
        return Joined(TeamOf(7, {Member(UserId, "Mira", 31), Member(2, "Oma", Most)}));
    };
    StartInTeam();
    EXPECT_EQ(Social().Figures().Score, Most);
}

TEST_F(ActionsTest, MakesATeamPaysAndJoinsIt)
{
    Start();
    // A name of blanks is turned down without asking the server; the count of one request at the
    // end includes this try.
    EXPECT_FALSE(Social().RequestCreateTeam({.Name = "  "}).Answer());
    answers[Commands::RequestCreateTeam] = [](const Json& arguments) {
        // The server gets the closed flag as the number 1 and not as true.
        EXPECT_EQ(arguments[0],
                  Json({{"name", "Ants"}, {"desc", "d"}, {"level", 50}, {"badge", "Bee"}, {"closed", 1}}));
        // A reply has the error first and then the result, so null with 12 means that team 12 was
        // made.
        return Json::array({nullptr, 12});
    };
    auto made =
        Social().RequestCreateTeam({.Name = "Ants", .Description = "d", .Badge = "Bee", .Level = 50, .IsClosed = true});
    // Asked while the first request is still out. It ends without success, sends nothing and costs
    // nothing, so 500 coins become 400 and not 300.
    auto twice = Social().RequestCreateTeam({.Name = "Ants"});
    Seconds(0.5);
    EXPECT_TRUE(made.Answer());
    EXPECT_TRUE(twice.Ended()->IsDone());
    EXPECT_FALSE(twice.Answer());
    EXPECT_EQ(Coins(), 400);
    EXPECT_EQ(Social().JoinedTeam()->Id, 12);
    EXPECT_EQ(CountOf(Commands::RequestCreateTeam), 1);
}

/// The server has made it, and the game hears of it only when it logs in again.
TEST_F(ActionsTest, ANewTeamIsPaidOnceWhateverBecomesOfTheAnswer)
{
    const std::function<Json(const Json&)> ends[] = {nullptr, [](auto&) { return Refusal(1); }};
    for (auto& answer : ends) {
        user["teamId"] = 0;
        Start();
        // Read anew in each round, because the first one has already spent 100.
        const int coins = Coins();
        answers[Commands::RequestCreateTeam] = answer;
        if (!answer) answers.erase(Commands::RequestCreateTeam);
        answers[Commands::RequestJoinTeam] = [](const Json& arguments) {
            Json team = TeamOf(arguments[0], {Member(UserId, "Mira")});
            // Makes the player the leader of the team that the login finds, as he would be of one
            // he has made.
            team["manager"] = UserId;
            return Joined(team);
        };
        // The team exists on the server before the request is even sent, so the login after the
        // lost or refused answer puts him into it.
        user["teamId"] = 12;
        auto made = Social().RequestCreateTeam({.Name = "Ants"});
        Seconds(17);
        // Although the action reports failure, the coins are taken once the team turns up. The
        // further start must not take them again.
        EXPECT_FALSE(made.Answer());
        ASSERT_TRUE(Social().JoinedTeam());
        EXPECT_EQ(Coins(), coins - 100);
        Start();
        EXPECT_TRUE(Social().JoinedTeam());
        EXPECT_EQ(Coins(), coins - 100);
    }
}

TEST_F(ActionsTest, WhoHasNoNameChoosesOneFirst)
{
    // Without a user the login finds nobody, and joining has to ask for a name first.
    user = nullptr;
    Start();
    NicknameDialog::Sender send;
    std::function<void()> accepted;
    // Takes the place of the dialog: `send` tries a name, and `accepted` lets the waiting join go
    // on.
    SocialHelper::askForName = [&](auto, auto sender, auto done) {
        send = sender;
        accepted = done;
    };
    auto joined = Social().JoinToTeam(9, {});
    Seconds(0.5);
    // An open dialog is not a request under way, so the game must not show that it is waiting for
    // the server.
    EXPECT_FALSE(Social().IsWaiting());
    // Dropping the callback is what ends the join. `send` is still held here, so it must not keep
    // the question open.
    accepted = nullptr;  // the dialog is closed
    Frames(2);
    EXPECT_TRUE(joined.Ended()->IsDone());
    EXPECT_FALSE(joined.Answer());
    EXPECT_EQ(CountOf(Commands::RequestJoinTeam), 0);

    // Refuses "Mo" and takes other names, which lets one dialog see both verdicts.
    answers[Commands::RequestCreateUser] = [](const Json& arguments) {
        return arguments[0]["nick"] == "Mo" ? Refusal(1) : Json::array({nullptr, Member(UserId, arguments[0]["nick"])});
    };
    joined = Social().JoinToTeam(9, {});
    Frames(2);
    // A refused name leaves the join pending, so a second name can be tried without asking to join
    // again.
    auto refused = send("Mo");
    Frames(3);
    EXPECT_EQ(refused.Answer(), NicknameDialog::Verdict::Refused);
    auto taken = send("Momo");
    Frames(3);
    EXPECT_EQ(taken.Answer(), NicknameDialog::Verdict::Accepted);
    // The accepted name alone does not finish the join; it waits until the dialog reports that it
    // is done.
    accepted();
    Seconds(0.5);
    EXPECT_TRUE(joined.Answer());
    EXPECT_EQ(UserIdHelper::Instance().NickName(), "Momo");
}

TEST_F(ActionsTest, WaitsForTheLeaderOfAClosedTeam)
{
    Start();
    // Puts the refusal in place and keeps the usual reply for the second half.
    auto usual =
        std::exchange(answers[Commands::RequestJoinTeam], [](auto&) { return Refusal(SocialError::TeamClosed); });
    Social().JoinToTeam(9, {});
    Seconds(0.1);
    const std::string pending = JoinTeamAction::GenerateIsPendingKey(9);
    // The refusal leaves a mark for team 9, so that the game knows later that this request was
    // his.
    EXPECT_TRUE(OnceDataHelper::Instance().IsCompleted(pending));
    answers[Commands::RequestJoinTeam] = usual;
    // The leader has agreed. The game has to join by itself, as the test doesn't ask again, and
    // the mark must be gone afterwards.
    Say(Commands::DoInformCanJoin, {9});
    Seconds(0.5);
    EXPECT_EQ(Social().JoinedTeam()->Id, 9);
    EXPECT_FALSE(OnceDataHelper::Instance().IsCompleted(pending));
}

TEST_F(ActionsTest, TellsItsLevelWhenTheServerKnowsAnOldOne)
{
    Start();
    auto usual = answers[Commands::RequestJoinTeam];
    // The server believes in level 10 while the player has got further, so its refusal rests on
    // old knowledge.
    user["maxLevelReached"] = 10;
    answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
        // The request being answered is already counted. The first one sees 1 and is refused, the
        // second sees 2 and gets the usual reply.
        return CountOf(Commands::RequestJoinTeam) < 2 ? Refusal(SocialError::WrongLevel, {{"level", 31}})
                                                      : usual(arguments);
    };
    auto joined = Social().JoinToTeam(9, {});
    Seconds(0.5);
    EXPECT_TRUE(joined.Answer());

    // Level 50 is more than he can show, so telling his level would not help. The total of 3
    // requests proves that this refusal brings no second try.
    answers[Commands::RequestJoinTeam] = [&](auto&) { return Refusal(SocialError::WrongLevel, {{"level", 50}}); };
    joined = Social().JoinToTeam(10, {});
    Seconds(0.5);
    EXPECT_FALSE(joined.Answer());
    EXPECT_EQ(CountOf(Commands::RequestJoinTeam), 3);
}

TEST_F(ActionsTest, ChangesToAnotherTeamAndBackWhenThatDoesNotTakeHim)
{
    StartInTeam();
    auto changed = Social().ChangeTeam(9, {});
    Seconds(0.5);
    EXPECT_TRUE(changed.Answer());
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 9);

    auto usual = answers[Commands::RequestJoinTeam];
    for (int error : {SocialError::TeamFull, SocialError::TeamClosed, SocialError::Rejected, SocialError::Kicked}) {
        SCOPED_TRACE(error);
        answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
            // Just team 11 refuses; team 9 must still take him, or there would be no way back.
            return arguments[0] == 11 ? Refusal(error) : usual(arguments);
        };
        changed = Social().ChangeTeam(11, {});
        Seconds(0.5);
        EXPECT_TRUE(changed.Ended()->IsDone());
        EXPECT_EQ(UserIdHelper::Instance().TeamId(), 9);
        // A closed team leaves a mark when he simply joins, but not here: he is back in his old
        // team and must not be pulled out of it later.
        EXPECT_FALSE(OnceDataHelper::Instance().IsCompleted(JoinTeamAction::GenerateIsPendingKey(11)));
    }
    TakeErrors();
}

/// He has left, and the line breaks before he has joined.
TEST_F(ActionsTest, AChangeOfTeamsGoesOnWithTheNextLogin)
{
    // Copies the whole table, since the cases below replace or remove several replies.
    auto usual = answers;
    struct Case {
        const char* what;
        /// What is never answered.
        const char* lost;
        // What happens between the break and the next 20 seconds. It runs after the usual replies
        // are back, so it can replace them once more.
        std::function<void()> meanwhile;
        // Where he has to be in the end; 0 means in no team.
        std::int64_t team;
    };
    // He starts in team 7 and wants to go to 9. If 9 will not have him, 7 is tried, and if that
    // fails too he stays without a team. A wish he has replaced, a team joined on another device
    // or a reset of the account puts an end to the change.
    const Case cases[] = {
        {"the leave's answer is lost", Commands::RequestLeaveTeam, [] {}, 9},
        {"the join never arrives", Commands::RequestJoinTeam, [] {}, 9},
        {"killed", Commands::RequestLeaveTeam, [&] { Start(); }, 9},
        {"sent where nobody goes, at first", Commands::RequestLeaveTeam,
         [&] {
             // A redirect without a host leads nowhere. The change has to survive that, and go
             // through after the restart with the usual replies.
             answers[Commands::RequestJoinTeam] = [](auto&) { return Refusal(SocialError::OtherHost, {{"host", ""}}); };
             Seconds(15);
             answers = usual;
             Start();
         },
         9},
        {"full by then", Commands::RequestLeaveTeam,
         [&] {
             answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
                 return arguments[0] == 9 ? Refusal(SocialError::TeamFull)
                                          : usual[Commands::RequestJoinTeam](arguments);
             };
         },
         7},
        {"the join's answer can't be read, at first", Commands::RequestLeaveTeam,
         [&] {
             // `next` is fixed when the case runs, so just the coming connection gets the
             // unreadable reply. With 4 connections so far, the fifth fails and the sixth is
             // answered as usual.
             answers[Commands::RequestJoinTeam] = [&, next = addresses.size() + 1](const Json& arguments) {
                 return addresses.size() == next ? Json::array({"no"}) : usual[Commands::RequestJoinTeam](arguments);
             };
         },
         9},
        {"gone by then", Commands::RequestLeaveTeam,
         [&] {
             answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
                 return arguments[0] == 9 ? Refusal(1) : usual[Commands::RequestJoinTeam](arguments);
             };
         },
         7},
        {"both are gone by then", Commands::RequestLeaveTeam,
         [&] { answers[Commands::RequestJoinTeam] = [](auto&) { return Refusal(1); }; }, 0},
        {"he gives up, and would rather be in another one", Commands::RequestLeaveTeam,
         [&] {
             // A plain join takes the place of the change but is not made up for later. Asked for
             // while nobody is there, it fails, and he ends up neither in 9 nor in 11.
             isThere = false;
             Seconds(11);
             Social().JoinToTeam(11, {});
             isThere = true;
         },
         0},
        {"he gives up, and then wants to change to another one", Commands::RequestLeaveTeam,
         [&] {
             isThere = false;
             Seconds(11);
             // Gives up the change to 9 first. The new one is a change again and not a plain join,
             // so it is remembered and carried out once the server is back.
             ChangeTeamAction::TurnBack();
             Social().ChangeTeam(11, {});
             isThere = true;
         },
         11},
        {"killed, and wants to change to another one while nobody is there", Commands::RequestLeaveTeam,
         [&] {
             // The leave from before the restart still counts, but its goal is replaced: the login
             // has to take him to 11 and not to 9.
             isThere = false;
             Start();
             Social().ChangeTeam(11, {});
             Seconds(15);
             isThere = true;
         },
         11},
        {"in another one on another device", Commands::RequestLeaveTeam, [&] { user["teamId"] = 12; }, 12},
        {"another account", Commands::RequestLeaveTeam, [&] { ResetManager::ResetAll(); }, 0},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        answers = usual;
        StartInTeam();
        // The server stays silent to this one command, so the change gets stuck at exactly that
        // step.
        answers.erase(each.lost);
        auto changed = Social().ChangeTeam(9, {});
        Seconds(0.1);
        // The server has let him go in every case, whether or not its answer arrived.
        user["teamId"] = 0;
        answers = usual;
        // Comes after the usual replies are back, so the login that follows meets a server in
        // working order unless `meanwhile` changes that.
        Cut();
        Frames(1);
        EXPECT_FALSE(changed.Answer());
        each.meanwhile();
        Seconds(20);
        EXPECT_EQ(UserIdHelper::Instance().TeamId(), each.team);
        // Only once: who leaves later stays out.
        if (each.team != 0) Social().RequestLeaveTeam();
        Seconds(1);
        // After a leave of his own, the server has him in no team. If the finished change were
        // still remembered, this start would put him into a team again.
        user["teamId"] = 0;
        Start();
        EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
    }
    TakeErrors();
}

/// He has left for good since, on another device.
TEST_F(ActionsTest, AChangeOfTeamsThatNeverReachedTheServerIsForgotten)
{
    for (bool turnsBack : {false, true}) {
        SCOPED_TRACE(turnsBack ? "he would rather stay" : "killed");
        StartInTeam();
        // Set before the break, so the game finds no way back and the leave is never sent.
        isThere = false;
        Cut();
        auto changed = Social().ChangeTeam(9, {});
        // The question has to end by itself while the server is away.
        Seconds(31);
        EXPECT_TRUE(changed.Ended()->IsDone());
        if (turnsBack) ChangeTeamAction::TurnBack();
        // The login now shows the same as after a leave that worked. As his own was never sent,
        // the game must not take this for its success and join team 9.
        user["teamId"] = 0;
        isThere = true;
        Start();
        Seconds(1);
        EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
    }
}

/// Too much was asked for, and nobody knows what was refused: he is let go all the same.
TEST_F(ActionsTest, AChangeOfTeamsOutlastsARefusalOfSomethingElse)
{
    StartInTeam();
    answers.erase(Commands::RequestLeaveTeam);
    auto changed = Social().ChangeTeam(9, {});
    Seconds(0.1);
    user["teamId"] = 0;
    // Names no request, so the game can't tell whether it was the leave that was refused.
    Say(Commands::Throttled);
    Seconds(0.5);
    // The server's user is in no team any more, which is enough to go on to the join.
    EXPECT_TRUE(changed.Answer());
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 9);
    TakeErrors();
}

/// There the login finds him in his old team once more.
TEST_F(ActionsTest, WhoIsSentToAnotherHostBeforeHeIsLetGoStillChangesTeams)
{
    const auto usual = answers;
    for (bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled ? "killed before he has heard that he was let go" : "all goes well there");
        StartInTeam();
        // Answers the leave by pointing to another host, before anything has been done about it.
        answers[Commands::RequestLeaveTeam] = [](auto&) {
            return Refusal(SocialError::OtherHost, {{"host", "127.0.0.1:2"}});
        };
        auto changed = Social().ChangeTeam(9, {});
        // Waits for the new connection, so that the usual replies are in place for the new host
        // and not for the old one.
        ASSERT_TRUE(RunUntil([&, before = addresses.size()] { return addresses.size() > before; }));
        answers = usual;
        // There the leave is sent once more. Without a reply it hangs until the restart, which
        // stands for the kill.
        if (isKilled) answers.erase(Commands::RequestLeaveTeam);
        Seconds(2);
        EXPECT_EQ(changed.Answer(), !isKilled);
        if (isKilled) {
            // The leave did work on the server, so the start finds him in no team and has to
            // finish the change to 9.
            user["teamId"] = 0;
            Start();
        }
        EXPECT_EQ(UserIdHelper::Instance().TeamId(), 9);
    }
}

TEST_F(ActionsTest, LeavesAndIsKicked)
{
    StartInTeam();
    auto left = Social().RequestLeaveTeam();
    Seconds(0.1);
    EXPECT_TRUE(left.Answer());
    EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
    EXPECT_TRUE(Social().Chat().Messages().empty());

    Social().JoinToTeam(7, {});
    Seconds(0.1);
    // The message names the player himself, so the game has to clear its team without having asked
    // for anything.
    Say(Commands::DoBeKicked, {{{"id", UserId}, {"teamId", 0}}});
    Frames(2);
    EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);

    // Away, he is sent away behind his back. That isn't leaving: he may play a tournament for another team.
    StartInTeam();
    int leaves = 0;
    const Listening leaving = TeamMembership::Leaving.ListenFor([&] { ++leaves; });
    user["teamId"] = 0;
    Start();
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
    // The team id is cleared, but nobody is told of a leave, since the listeners would take it for
    // a decision of his own.
    EXPECT_EQ(leaves, 0);
}

TEST_F(ActionsTest, TheLeaderLetsInAndRemoves)
{
    StartInTeam();
    // Somebody from before the login, to show that the list sent later replaces the old one.
    Say(Commands::DoInformNewRequest, {{{"id", 4}, {"nick", "Ida"}}});
    Frames(2);
    // With the next login come those who wait now, before or after the answer to the join.
    auto join = answers[Commands::RequestJoinTeam];
    answers[Commands::RequestJoinTeam] = [&](const Json& arguments) {
        // Sent from within the reply to the join, so it goes out before that reply and must not be
        // lost.
        Say(Commands::DoListRequests, {{{{"id", 5}, {"nick", "Neo"}}, {{"id", 6}, {"nick", "Lea"}}}});
        return join(arguments);
    };
    SocialHelper::RefreshUser();
    Seconds(0.2);
    // Two and not three: 5 and 6 are there, while 4 has gone with the old list.
    ASSERT_EQ(Social().Chat().JoinRequests().size(), 2u);
    // Both replies give back the id they were asked about, which tells the game whom to take off
    // the list.
    answers[Commands::RequestDenyJoin] = answers[Commands::RequestAcceptJoin] = [](const Json& arguments) {
        return Json::array({nullptr, arguments[0]});
    };
    Social().AnswerJoinRequest(5, true);
    Social().AnswerJoinRequest(6, false);
    Frames(3);
    EXPECT_TRUE(Social().Chat().JoinRequests().empty());

    answers[Commands::RequestKickUser] = [](auto&) { return Json::array({nullptr, Member(2, "Oma")}); };
    Social().KickUser(2);
    Seconds(1);
    EXPECT_FALSE(Social().JoinedTeam()->Members.contains(2));
    auto told = BodyOf<tests::wire::TeamChangeMessage>(TEAM_CHANGE_MSG).actionlist();
    // The removal has to be the last entry, as other changes may stand before it.
    EXPECT_EQ(told.rbegin()->userid(), 2);
}

TEST_F(ActionsTest, AsksForLivesAndHelps)
{
    StartInTeam();
    // The times are in milliseconds: 3601000 less 1000 is 3600000, which makes 3600 seconds.
    answers[Commands::RequestAskHelp] = [](auto&) {
        return Json::array({nullptr, {{"id", UserId}, {"msgId", "1_1"}, {"serverTime", 1000}, {"nextTime", 3601000}}});
    };
    auto asked = Social().AskForLives();
    // Until the reply comes the game reckons with four hours, which keeps him from asking twice;
    // the server's hour then replaces them.
    EXPECT_EQ(Social().Chat().SecondsLeftForAskLife(), 4 * 3600);
    Frames(3);
    EXPECT_TRUE(asked.Answer());
    EXPECT_EQ(Social().Chat().SecondsLeftForAskLife(), 3600);

    answers[Commands::RequestHelpUser] = [](const Json& arguments) {
        // Gives back the id of the one who was helped and names the player as a helper; the reward
        // of one coin rests on this reply.
        return Json::array({nullptr, {{"id", arguments[0]}, {"rep1", UserId}}});
    };
    auto helped = Social().HelpUser(2);
    Frames(3);
    EXPECT_TRUE(helped.Answer());
    EXPECT_EQ(Coins(), 501);
}

TEST_F(ActionsTest, OnlyAnswersToRequestsCostOrGiveCoins)
{
    StartInTeam();
    const Json helped = Json::array({nullptr, {{"id", 2}, {"rep1", UserId}}});
    const Json made = Json::array({nullptr, 12});
    // Sends both responses as if they were answers, though nothing may have been asked.
    auto sayBoth = [&] {
        Say(Commands::ResponseHelpUser, helped);
        Say(Commands::ResponseCreateTeam, made);
        Frames(3);
    };
    sayBoth();
    EXPECT_EQ(Coins(), 500);
    answers[Commands::RequestHelpUser] = [&](auto&) { return helped; };
    Social().HelpUser(2);
    Frames(3);
    // The request has had its answer, so one more response of the same kind must bring nothing.
    sayBoth();
    EXPECT_EQ(Coins(), 501);

    // Something was refused, and nobody knows what: this wasn't it.
    answers.erase(Commands::RequestHelpUser);
    auto help = Social().HelpUser(2);
    // Ends the question, but the help may still arrive at the server, so its answer has to be
    // worth a coin even now.
    Say(Commands::Throttled);
    Frames(3);
    EXPECT_TRUE(help.Ended()->IsDone());
    // The first response is taken as the late answer and makes 502. The second finds nothing open,
    // or the sum would be 503; and no team is ever paid for.
    sayBoth();
    sayBoth();
    EXPECT_EQ(Coins(), 502);
    TakeErrors();
}

/// What lies in the inbox comes once, whatever is lost on the way, and holds up nothing behind it.
TEST_F(ActionsTest, EmptiesTheInbox)
{
    const Json life{{"mtype", 1}, {"id", "m1"}, {"from", "Oma"}, {"fromId", 2}};
    const Json prize{{"mtype", 3}, {"ctype", 1}, {"id", "p1"}};
    const Json unknown{{"mtype", 9}, {"id", "u1"}};
    // The unknown item comes second, so the two lives behind it show that it holds nothing up.
    std::vector<Json> items{prize, unknown, life, {{"mtype", 1}, {"id", "m2"}, {"from", "Leo"}, {"fromId", 3}}};
    std::size_t next = 0;
    answers[Commands::RequestReadInbox] = [&](auto&) {
        // Hands out one item for each request and null when there are no more.
        return Json::array({nullptr, next < items.size() ? items[next++] : Json()});
    };
    Start();
    Seconds(0.5);
    // The prize is worth 100 coins and is credited right away, while the two lives wait in the
    // inbox to be used.
    EXPECT_EQ(Coins(), 600);
    EXPECT_EQ(InboxDAO::Instance().GetCount(), 2);
    EXPECT_EQ(CountOf(Commands::RequestConsumeInbox), 2);

    InboxDAO::Instance().Reset();  // he has used them
    // The server begins again from the first item, as if it had never heard that they were taken.
    next = 0;
    Cut();
    Seconds(8);
    // Prize and lives must not come twice. The inbox was emptied, so what has been received has to
    // be remembered apart from what still lies in it.
    EXPECT_EQ(Coins(), 600);
    EXPECT_EQ(InboxDAO::Instance().GetCount(), 0);
}

}  // namespace
