/*
 * Checks that changes of team are kept until the server has them, and that a team read from JSON
 * copes with extreme levels. The fixture answers each change with success; a test that wants a
 * failure sets a refusal and clears it again. Waiting changes are in a list that all commands
 * share, read through static methods.
 */
#include <nlohmann/json.hpp>

#include "game/core/outward/PlayerLink.h"
#include "game/social/RegisterSocial.h"
#include "game/social/records/Team.h"
#include "game/social/teams/TeamChangeCommand.h"
#include "game/social/teams/TeamMembership.h"
#include "tests/backend/PlayedServer.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct TeamsTest : tests::PlayedServer {
    TeamsTest()
    {
        StartWith(RegisterSocial);
        wire::TeamChangeResponseMessage done;
        done.set_success(1);
        Answer(TEAM_CHANGE_MSG, done);
    }
    static void Send(TeamChangeCommand command) { AskServer(std::move(command)); }
};

TEST_F(TeamsTest, ChangesOfTeamsAreKeptUntilTheyHaveArrived)
{
    refusals[TEAM_CHANGE_MSG] = wire::RESULT_FAIL_GENERIC;
    Send(TeamChangeCommand(TeamChangeCommand::JOIN, 5012, 77));
    Seconds(1);
    refusals.clear();
    Send(TeamChangeCommand());
    // Building the command is enough to put its change on the list; this one is never sent. It
    // comes while the send above is still open, whose success may take away only the JOIN.
    TeamChangeCommand later(TeamChangeCommand::LEAVE, 5012, 77);
    Seconds(1);
    auto kept = TeamChangeCommand::TeamChangedActionList();
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0].action(), TeamChangeCommand::LEAVE);
    Send(TeamChangeCommand());
    Seconds(1);
    EXPECT_TRUE(TeamChangeCommand::TeamChangedActionList().empty());

    Send(TeamChangeCommand());  // with nothing to tell
    // Kept after the empty command has been sent, so the answer to that command must not remove
    // it.
    TeamChangeCommand::Keep(TeamChangeCommand::JOIN, 5012, 78);
    Seconds(1);
    kept = TeamChangeCommand::TeamChangedActionList();
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0].teamid(), 78);
}

TEST_F(TeamsTest, WhoJoinsTellsTheServerWhoOnlyHearsOfItDoesNot)
{
    std::vector<std::int64_t> former;
    auto listening = PlayerLink::teamChanged.ListenFor([&](std::int64_t team) { former.push_back(team); });
    TeamMembership::Join(77, "Bees", 7);
    TeamMembership::Join(77, "Bees", 7);
    TeamMembership::Join(77, "Bees", 8);
    Seconds(1);
    TeamMembership::Join(78, "Ants", 3);
    Seconds(1);
    EXPECT_THAT(former, ElementsAre(0, 77, 77, 0));
    // This only takes note of a new state: listeners hear of it, but it must not add to the three
    // requests.
    UserIdHelper::Instance().UpdateUserTeam(0, "", 0);
    Seconds(1);
    EXPECT_EQ(former.back(), 78);
    EXPECT_THAT(Kinds(),
                ElementsAre(ElementsAre(TEAM_CHANGE_MSG), ElementsAre(TEAM_CHANGE_MSG), ElementsAre(TEAM_CHANGE_MSG)));
}

TEST(Team, IsWholeWhateverLevelAMemberHas)
{
    constexpr std::int64_t Most = std::numeric_limits<std::int64_t>::max(), MostOfOne = std::numeric_limits<int>::max();
    nlohmann::json json{{"id", Most / 2}};
    for (const nlohmann::json& level : nlohmann::json{Most / 2, Most, -Most, 1e300, 41}) {
        // The first id is 1, as the entry is created as null on first access, and null has size 0.
        const std::string id = std::to_string(json["loadedUsers"].size() + 1);
        json["loadedUsers"][id] = {{"id", id}, {"maxLevelReached", level}};
    }
    const Team team(json);
    EXPECT_EQ(team.Id, Most / 2);
    EXPECT_EQ(team.Members.size(), 5u);
    // 2147483647 + 41 = 2147483688 does not fit in an int, so the sum has to be wider than that.
    EXPECT_EQ(team.Score(), MostOfOne + 41);
}

}  // namespace
