/*
 * Sends support letters through the backend and reads back what arrived: texts cut to their
 * limits, the log if there is one, and the level.
 */
#include "engine/files/Files.h"
#include "game/core/player/LevelHelper.h"
#include "game/support/SupportCommand.h"
#include "tests/backend/PlayedServer.h"

using namespace game;

namespace {

struct SupportTest : tests::PlayedServer {
    wire::SendTicketMessage Ticket(SupportCommand command)
    {
        bool arrived = false;
        BackendCaller::Instance().Send(Batch(std::move(command), [&](bool done) { arrived = done; }));
        Seconds(1);
        EXPECT_TRUE(arrived);
        return BodyOf<wire::SendTicketMessage>(SEND_TICKET_MSG);
    }
};

TEST_F(SupportTest, ALetterCarriesTheLogWhenThereIsOneAndWholeCharacters)
{
    LevelHelper::Instance().SaveOrUpdateLevel(57, 100, 1);
    const std::string zip = engine::Files::HomeFolder() + "/log.zip";
    // The length is given because there is a zero byte inside, where the string would otherwise
    // end after 2 bytes.
    engine::Files::Write(zip, std::string("PK\0log", 6));
    std::string umlauts;
    for (int i = 0; i < 3000; ++i)
        umlauts += "ü";
    auto ticket = Ticket(SupportCommand(std::string(150, 'a'), umlauts, zip));
    // Each ü takes 2 bytes in UTF-8: of 6000 bytes 4096 are left, which are 2048 whole letters.
    EXPECT_EQ(ticket.body(), umlauts.substr(0, 2 * 2048));
    EXPECT_EQ(ticket.email().size(), 100u);
    EXPECT_EQ(ticket.logfile().size(), 6u);
    EXPECT_EQ(ticket.lastunlockedlevel(), "58");
    EXPECT_EQ(sent.back().url, "http://localhost:1/lcommand");
    // Neither an empty path nor a file that is not there stops the letter; it goes out without a
    // log.
    for (const std::string& none : {std::string(), zip + "x"})
        EXPECT_FALSE(Ticket(SupportCommand("a@b", "help", none)).has_logfile());
}

}  // namespace
