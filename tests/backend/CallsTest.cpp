/*
 * Sends commands through BackendCaller to the server that PlayedServer plays, and checks what
 * their callers are told, what goes over the line and what is stored. Claim is the command used
 * for it: its key decides whether it is valid, how long it may take and under which name its
 * success is stored. The replies are arranged first, then a batch is sent, and its callbacks come
 * while the fixture lets time pass with Seconds(). The last two tests need no server and check
 * what BackendSerializer refuses and which numbers it limits.
 */
#include "game/backend/account/LoginCommand.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/backend/PlayedServer.h"

using namespace game;
using engine::HttpReply;
using testing::ElementsAre;

namespace {

/// A command as features write them: claims something, and stores that it has.
class Claim : public CommandFor<wire::StClaimMessage, wire::StClaimResponseMessage> {
public:
    // The key steers the command: "done" makes it invalid, "slow" gives it 20 seconds instead of
    // 10, and any other key is just the name under which the claim is stored.
    explicit Claim(std::string key = "claim") : CommandFor(wire::ST_CLAIM_MSG), key(std::move(key)) {}
    bool IsValid() const override { return key != "done"; }
    int GetTimeout() const override { return key == "slow" ? 20 : 10; }

private:
    void Write(wire::StClaimMessage& message) override { message.set_groupid(7); }
    bool Succeeded(const wire::StClaimResponseMessage& answer) override
    {
        // Stored before the answer is judged, so that an answer of 99 throws with a write already
        // made. The test of that answer relies on this order.
        SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, "claimed");
        if (answer.success() == 99) throw std::invalid_argument("no such answer");
        return answer.success() != 0;
    }
    // A claim that may have reached the server counts as made, since the server may have granted
    // it. One that surely did not arrive counts as not made.
    bool Failed(const Reply& reply) override { return reply.MayHaveArrived; }
    std::string key;
};

struct CallsTest : tests::PlayedServer {
    CallsTest() { AnswerClaims(1); }
    void AnswerClaims(int success)
    {
        wire::StClaimResponseMessage body;
        body.set_success(success);
        Answer(ST_CLAIM_MSG, body);
    }
    /// What a claim comes to, and how often it says so.
    std::string Ask()
    {
        // Each call of the callback appends, so a second one would show as "yesyes" and none at
        // all as an empty string.
        std::string said;
        Batch batch(Claim(), [&](bool claimed) { said += claimed ? "yes" : "no"; });
        BackendCaller::Instance().Send(std::move(batch));
        // The callback must not run inside Send(), not even for a command that fails at once.
        EXPECT_EQ(said, "");
        // The callback refers to locals of this method, so it has to be over before Ask() returns.
        // 40 seconds is far more than the delays of the tests that call it.
        Seconds(40);
        return said;
    }
    bool Stored() { return SimpleDbPropertyDao::Instance().FindValueByKey("claim").has_value(); }
};

TEST_F(CallsTest, EachCommandEndsOnceWhateverTheServerDoes)
{
    using Result = HttpReply::Result;
    // Both carry a sync id of 5 but no answer to the claim: one has no message at all, the other
    // one of a different kind. The id must not be taken over from them.
    wire::Response nothing, odd;
    nothing.set_syncid(5);
    odd.set_syncid(5);
    odd.add_messages()->set_type(ST_STATUS_RESPONSE);
    // Whether the claim counts: yes where the server may have done it.
    const std::vector<std::pair<HttpReply, std::string>> cases = {
        {{.result = Result::Failed}, "no"},
        {{.result = Result::ConnectTimeout}, "no"},
        {{.result = Result::RequestTimeout}, "yes"},
        {{.result = Result::Finished, .status = 500, .body = "oh"}, "yes"},
        {{.result = Result::Finished, .status = 500, .body = nothing.SerializeAsString()}, "yes"},
        {Ok(""), "yes"},
        {Ok("\xff\xff nonsense"), "yes"},
        {Ok(nothing), "yes"},
        {Ok(odd), "yes"},
        {Refused(wire::RESULT_UNDER_MAINTENANCE, 5), "no"},
        {Refused(wire::RESULT_THROTTLE, 5), "no"},
    };
    for (auto& [reply, expected] : cases) {
        // Just one reply is replaced. If the claim were sent again, it would get the usual answer
        // and be stored, so Stored() below also notices a repetition.
        instead = {reply};
        EXPECT_EQ(Ask(), expected) << int(reply.result) << reply.status << reply.body;
        EXPECT_FALSE(Stored());
        EXPECT_EQ(FastPropertiesHelper::Instance().SyncId(), 0);
    }
    // Here the reply as a whole is fine and only the command in it is refused, so it is a clear no
    // although the server was reached.
    refusals[ST_CLAIM_MSG] = wire::RESULT_FAIL_GENERIC;  // without a body
    EXPECT_EQ(Ask(), "no");
    refusals.clear();
    // The same claim against the usual server, to show that the failures above left nothing behind
    // that blocks it. Its sync id of 1 is now kept.
    EXPECT_EQ(Ask(), "yes");
    EXPECT_TRUE(Stored());
    EXPECT_EQ(FastPropertiesHelper::Instance().SyncId(), 1);
}

TEST_F(CallsTest, WhatAnAnswerChangesIsStoredWithItsSyncIdOrNotAtAll)
{
    // Succeeded() writes the value and then throws. The write has to be undone and the sync id
    // stay at 0, while the caller still hears yes, because the request did arrive.
    AnswerClaims(99);
    EXPECT_EQ(Ask(), "yes");
    EXPECT_FALSE(Stored());
    EXPECT_EQ(FastPropertiesHelper::Instance().SyncId(), 0);
}

TEST_F(CallsTest, OneRequestAtATimeInTheOrderOfTheCalls)
{
    // With 2 seconds for each reply the first request is still open after 1 second, and both are
    // answered after 5.
    delay = 2;
    std::string ends;
    for (const char* name : {"a", "b"}) {
        // An invalid command is dropped from its batch and its callback told so, but the rest of
        // the batch still goes out.
        Batch batch(Claim("done"), [&ends](bool) { ends += "dropped "; });
        batch.Add(Claim(name), [&ends, name](bool) { ends += name; });
        if (*name == 'b') batch.Add(Claim("slow"));
        BackendCaller::Instance().Send(std::move(batch));
    }
    Seconds(1);
    EXPECT_EQ(requests.size(), 1u);
    Seconds(4);
    // The second "dropped" comes after "a": whether a command is valid is asked when its batch has
    // its turn, not when it is handed to Send().
    EXPECT_EQ(ends, "dropped adropped b");
    EXPECT_THAT(Kinds(), ElementsAre(ElementsAre(ST_CLAIM_MSG), ElementsAre(ST_CLAIM_MSG, ST_CLAIM_MSG)));
    EXPECT_EQ(sent[0].url, "http://localhost:1/command");
    // The batch with the slow command goes to the other address, and its time limit is the longest
    // of its commands, 20 seconds, not the sum of 10 and 20.
    EXPECT_EQ(sent[1].url, "http://localhost:1/lcommand");
    EXPECT_EQ(sent[1].requestSeconds, 20);
    EXPECT_EQ(requests[1].versionno(), 3196);
    // The sync id that came with the first answer is already in the second request, which is why
    // requests may not overlap.
    EXPECT_EQ(requests[1].syncid(), 1);
    EXPECT_EQ(requests[1].user().token(), "token");
}

/// The second one as soon as the first is answered.
engine::Routine AskTwice(std::string* ends)
{
    for (const char* name : {"a", "c"}) {
        // The routine goes on when the answer to "a" is there, and asks for "c" while "b" has been
        // waiting since the start.
        co_await AskServer(Claim(name));
        *ends += name;
    }
}

TEST_F(CallsTest, WhoAsksAgainDoesNotGoBeforeWhoWaits)
{
    std::string ends;
    engine::RoutineRunner::Instance().Start(AskTwice(&ends), nullptr);
    BackendCaller::Instance().Send(Batch(Claim("b"), [&](bool) { ends += "b"; }));
    Seconds(5);
    EXPECT_EQ(ends, "abc");
}

TEST_F(CallsTest, WhoHasNoAccountIsLoggedInFirst)
{
    // An id of 0 also empties the token, so the player has no account and a login must come before
    // the claim.
    LogIn(0);
    wire::LoginResponseMessage login;
    Answer(LOGIN_MSG, login);
    EXPECT_EQ(Ask(), "no") << "a login without a user is none, and what waited for it was never sent";
    EXPECT_THAT(Kinds(), ElementsAre(ElementsAre(LOGIN_MSG)));

    login.mutable_user()->set_userid(5);
    login.mutable_user()->set_token("secret");
    Answer(LOGIN_MSG, login);
    requests.clear();
    // Two batches wait for the same login: one LOGIN_MSG serves both, and the claims follow in the
    // order in which they were sent.
    BackendCaller::Instance().Send(Batch(Claim()));
    EXPECT_EQ(Ask(), "yes");
    EXPECT_THAT(Kinds(), ElementsAre(ElementsAre(LOGIN_MSG), ElementsAre(ST_CLAIM_MSG), ElementsAre(ST_CLAIM_MSG)));
    EXPECT_FALSE(requests[0].has_user());
    EXPECT_EQ(requests[2].user().userid(), 5);

    // The claim that meets the invalid token fails and is not repeated. It is the next claim that
    // brings a new login before it.
    instead = {Refused(wire::RESULT_INVALID_TOKEN)};
    requests.clear();
    EXPECT_EQ(Ask(), "no");
    EXPECT_EQ(Ask(), "yes");
    EXPECT_THAT(Kinds(), ElementsAre(ElementsAre(ST_CLAIM_MSG), ElementsAre(LOGIN_MSG), ElementsAre(ST_CLAIM_MSG)));
}

TEST_F(CallsTest, WhatWasMeantForOnePlayerIsNeverSentForAnother)
{
    delay = 2;
    std::string ends;
    for (const char* name : {"a", "b"})
        BackendCaller::Instance().Send(Batch(Claim(name), [&ends, name](bool claimed) {
            ends += name + std::string(claimed ? "+" : "-");
            // The player changes while "b" still waits. As "b" was meant for the one before, it
            // ends with a no and without a request, whereas a claim made afterwards goes out for
            // 1002.
            LogIn(1002);
        }));
    Seconds(5);
    EXPECT_EQ(ends, "a+b-");
    EXPECT_EQ(requests.size(), 1u);
    EXPECT_EQ(Ask(), "yes");
    EXPECT_EQ(requests.back().user().userid(), 1002);
}

TEST_F(CallsTest, ARequestThatIsOutOfDateGoesAgainAFewTimes)
{
    const std::string device = UserIdHelper::Instance().DeviceId();
    // The refusal carries the server's sync id and names this device as the last one. The claim is
    // then sent again with that id, 8, and the caller hears just the final result.
    instead = {Refused(wire::RESULT_OUT_OF_SYNC, 8, device)};
    EXPECT_EQ(Ask(), "yes");
    EXPECT_EQ(requests.back().syncid(), 8);

    requests.clear();
    // Ten refusals are ready but three requests use up the attempts, so a server that keeps
    // refusing cannot hold the queue for good.
    instead = std::deque(10, Refused(wire::RESULT_OUT_OF_SYNC, 9, device));
    EXPECT_EQ(Ask(), "no");
    EXPECT_EQ(requests.size(), 3u);
}

TEST_F(CallsTest, WithoutANetworkNothingIsSent)
{
    Settings::Set("AdministrationAddress", "https://example.org");
    engine::Device::reachability = [] { return engine::Device::Reach::None; };
    EXPECT_EQ(Ask(), "no");
    // Taken back so that the next no can come only from the address. Plain http is accepted for
    // localhost, as the other tests show, but not for another host.
    engine::Device::reachability = nullptr;
    Settings::Set("AdministrationAddress", "http://example.org/");
    EXPECT_EQ(Ask(), "no");
    EXPECT_EQ(TakeErrors().size(), 1u) << "an open line to somebody else's machine";
    EXPECT_TRUE(requests.empty());
}

TEST(BackendSerializer, RefusesWhatIsNoMessage)
{
    wire::GenericMessage message;
    message.set_type(wire::PING_MSG);
    std::string file = BackendSerializer::WriteWithLength(message) + "rest";
    // Reading moves this view past the message it has read, so several can stand one after another
    // in a file. The view points into the string, which has to outlive it.
    std::string_view rest = file;
    EXPECT_EQ(BackendSerializer::ReadWithLength<wire::GenericMessage>(rest)->type(), wire::PING_MSG);
    EXPECT_EQ(rest, "rest");
    EXPECT_FALSE(BackendSerializer::ReadWithLength<wire::GenericMessage>(rest));

    message.set_type(wire::MessageTypes(200));
    EXPECT_THROW(BackendSerializer::Write(message), std::exception);
    // SerializeAsString() goes round the check in Write(), so this shows that Read() refuses the
    // unknown kind by itself, even inside another message.
    wire::Response response;
    *response.add_messages() = message;
    EXPECT_FALSE(BackendSerializer::Read<wire::Response>(response.SerializeAsString()));
}

TEST(BackendSerializer, LimitsFiguresSoThatTheyCanBeAddedAndNothingElse)
{
    // The sum of two limited figures must fit into an int: twice the greatest stays above
    // 2,000,000,000 without overflowing, and 41 + 41 is still 82. Ids are not figures to add and
    // have to come through unchanged.
    constexpr int Most = std::numeric_limits<int>::max(), Least = std::numeric_limits<int>::min();
    wire::GetTeamInfoResponseMessage team;
    team.mutable_teaminfo()->set_manager(Most);
    for (int figure : {Most, 41, Least}) {
        wire::TeamMemberInfo& member = *team.add_teammembers();
        member.set_id(Most);
        member.set_maxlevelreached(figure);
        member.set_clscore(figure);
    }
    auto read = BackendSerializer::Read<wire::GetTeamInfoResponseMessage>(BackendSerializer::Write(team));
    EXPECT_EQ(read->teaminfo().manager(), Most);
    std::vector<int> sums;
    for (const wire::TeamMemberInfo& member : read->teammembers()) {
        EXPECT_EQ(member.id(), Most);
        sums.push_back(member.maxlevelreached() + member.clscore());
    }
    EXPECT_THAT(sums, testing::ElementsAre(testing::Gt(2'000'000'000), 82, testing::Lt(-2'000'000'000)));

    wire::PingResponseMessage pong;
    // 1 << 30 is 1,073,741,824, one more than half of the greatest int, so a limit at that half
    // would show here.
    pong.set_command(1 << 30);
    EXPECT_EQ(BackendSerializer::Read<wire::PingResponseMessage>(pong.SerializeAsString())->command(), 1 << 30);
    wire::EventData event;
    event.set_version(Most);
    event.set_filter(Least);
    const auto known = BackendSerializer::Read<wire::EventData>(event.SerializeAsString());
    EXPECT_EQ(known->version(), Most);
    EXPECT_EQ(known->filter(), Least);
}

}  // namespace
