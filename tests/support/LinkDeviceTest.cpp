/*
 * Logs in with a ticket and checks who the player is afterwards. A malformed result leaves the old
 * player in place; a good one brings the new id, token and progress, and the progress is there
 * before the caller is told.
 */
#include "game/core/player/LevelHelper.h"
#include "game/devicelink/LinkDeviceCommands.h"
#include "tests/backend/PlayedServer.h"

using namespace game;

namespace {

struct LinkDeviceTest : tests::PlayedServer {
    static void Send(std::function<void(bool)> done)
    {
        BackendCaller::Instance().Send(Batch(LinkDeviceLoginCommand("123456"), std::move(done)));
    }
};

TEST_F(LinkDeviceTest, ADeviceGoesOnAsThePlayerOfATicket)
{
    wire::LinkDeviceLoginResponseMessage answer;
    // What is accepted is ok in small letters, a number and a token, with single spaces between
    // them.
    for (const char* refused :
         {"", "ok 1234", "ok 1234 token more", "OK 1234 token", "ok  1234 token", "ok me token"}) {
        answer.set_result(refused);
        Answer(LINK_DEVICE_LOGIN_MSG, answer);
        // Starts as true, so the check also fails if the callback never comes.
        bool linked = true;
        Send([&](bool done) { linked = done; });
        Seconds(1);
        EXPECT_FALSE(linked) << refused;
        EXPECT_EQ(UserIdHelper::Instance().UserId(), UserId);
    }
    answer.set_result("ok 1234 token");
    Answer(LINK_DEVICE_LOGIN_MSG, answer);
    wire::SyncFullResponseMessage progress;
    progress.set_servertime(std::int64_t(Start) * 1000);
    progress.mutable_inventory()->set_coins(500);
    progress.add_levelprogress()->set_levelno(12);
    Answer(SYNC_FULL_MSG, progress);
    // Level 50 of the old player would win over the server's 12 if it were not dropped.
    LevelHelper::Instance().SaveOrUpdateLevel(50, 100, 1);
    std::string told;
    // Read inside the callback, as the progress must be there by the time it is called.
    Send([&](bool) { told = std::to_string(LevelHelper::Instance().GetHighestLevelUserWon()); });
    Seconds(1);
    EXPECT_EQ(told, "12") << "once the progress is here, and without the old player's";
    EXPECT_EQ(UserIdHelper::Instance().UserId(), 1234);
    EXPECT_EQ(requests.back().user().token(), "token");
}

}  // namespace
