#include "game/events/ranking/EventClaim.h"
#include "game/events/startournament/StarTournamentCommands.h"
#include "tests/backend/PlayedServer.h"

using namespace game;

namespace {

struct ClaimTest : tests::PlayedServer {
    static constexpr int Id = 900;
    EventClaim claim{"Cup", [](const Rewards&) {}};

    void Ask(int success)
    {
        wire::StClaimResponseMessage answer;
        answer.set_success(success);
        Answer(ST_CLAIM_MSG, answer);
        claim.Ask(Id, {InventoryItemType::Rocket, 3}, StClaimCommand(Id));
    }
};

TEST_F(ClaimTest, AnotherDevicesPrizeIsNotGivenAgain)
{
    Ask(false);
    EXPECT_TRUE(claim.IsAsked(Id));
    Seconds(1);
    EXPECT_FALSE(claim.IsAsked(Id));
}

TEST_F(ClaimTest, ARefusalProvesNothingWhenTheServerMayHaveAgreedBefore)
{
    instead = {{.result = Reply::Result::RequestTimeout}, {.result = Reply::Result::RequestTimeout}};
    Ask(true);
    Seconds(60);
    EXPECT_TRUE(claim.IsAsked(Id));
    Ask(false);
    Seconds(1);
    EXPECT_TRUE(claim.IsAsked(Id));
}

}  // namespace
