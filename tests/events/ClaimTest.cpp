/*
 * Checks when an EventClaim still counts a prize as asked for once the server has agreed, refused
 * or failed to answer. A test scripts the server through the fixture's members, asks, lets time
 * run and then reads IsAsked.
 */
#include "game/events/ranking/EventClaim.h"
#include "game/events/startournament/StarTournamentCommands.h"
#include "tests/backend/PlayedServer.h"

using namespace game;

namespace {

struct ClaimTest : tests::PlayedServer {
    static constexpr int Id = 900;
    EventClaim claim{"Cup", [](const Rewards&) {}};

    Question<bool> Ask(int success)
    {
        wire::StClaimResponseMessage answer;
        answer.set_success(success);
        Answer(ST_CLAIM_MSG, answer);
        return claim.Ask(Id, {InventoryItemType::Rocket, 3}, StClaimCommand(Id));
    }
};

TEST_F(ClaimTest, AnotherDevicesPrizeIsNotGivenAgain)
{
    // No earlier attempt was in doubt here, so a plain "no" from the server settles the claim and
    // it is forgotten.
    Ask(false);
    EXPECT_TRUE(claim.IsAsked(Id));
    Seconds(1);
    EXPECT_FALSE(claim.IsAsked(Id));
}

TEST_F(ClaimTest, ARefusalProvesNothingWhenTheServerMayHaveAgreedBefore)
{
    // After a timeout the server may have agreed without the player hearing of it, so the refusal
    // further down must not drop the claim.
    instead = {{.result = Reply::Result::RequestTimeout}, {.result = Reply::Result::RequestTimeout}};
    Ask(true);
    Seconds(60);
    EXPECT_TRUE(claim.IsAsked(Id));
    Ask(false);
    Seconds(1);
    EXPECT_TRUE(claim.IsAsked(Id));
}

TEST_F(ClaimTest, OfTheClaimsThatFailOnlyOneWhoseConnectionBrokeIsKept)
{
    struct Case {
        const char* what;
        std::function<void()> spoil;
        bool isKept = false;
    } cases[] = {
        {"offline", [] { Settings::Set("AdministrationAddress", ""); }},
        {"never connected", [&] { instead = {{.result = Reply::Result::ConnectTimeout}}; }},
        {"the request is refused", [&] { instead = {Refused(wire::RESULT_UNDER_MAINTENANCE)}; }},
        {"the claim is refused", [&] { refusals[ST_CLAIM_MSG] = wire::RESULT_FAIL_GENERIC; }},
        {"the connection breaks", [&] { instead = {{.result = Reply::Result::Failed}}; }, true},
    };
    const std::string address = Settings::Get("AdministrationAddress", "");
    for (auto& [what, spoil, isKept] : cases) {
        SCOPED_TRACE(what);
        spoil();
        // The scripted answer agrees, so whatever makes the claim fail comes from spoil.
        Question<bool> agreed = Ask(true);
        ASSERT_TRUE(RunUntil([&] { return agreed.Ended()->IsDone(); }));
        EXPECT_FALSE(agreed.Answer());
        EXPECT_EQ(claim.IsAsked(Id), isKept);
        // The refusal and the emptied address would otherwise last into the next case.
        refusals.clear();
        Settings::Set("AdministrationAddress", address);
    }
    TakeErrors();
}

}  // namespace
