/*
 * Checks what a letter to support contains and when remote data is accepted, both against the
 * server of PlayedServer. Ticket() sends a SupportCommand, waits for its answer and returns the
 * ticket as the server decoded it, so the tests see the text after it was shortened and put
 * together. RemoteConfigChecker is given replies through instead and must call back once for each.
 * The last test works on BackendSerializer alone.
 */
#include "engine/files/Files.h"
#include "game/backend/support/RemoteConfigChecker.h"
#include "game/backend/support/SupportCommand.h"
#include "game/core/player/LevelHelper.h"
#include "tests/backend/PlayedServer.h"

using namespace game;

namespace {

struct SupportTest : tests::PlayedServer {
    wire::SendTicketMessage Ticket(SupportCommand command)
    {
        bool arrived = false;
        BackendCaller::Instance().Send(Batch(std::move(command), [&](bool done) { arrived = done; }));
        // Long enough for the usual delay of 0.1 seconds; the callback writes to a local, so it
        // has to come before the return.
        Seconds(1);
        EXPECT_TRUE(arrived);
        return BodyOf<wire::SendTicketMessage>(SEND_TICKET_MSG);
    }
};

TEST_F(SupportTest, ALetterCarriesTheLogWhenThereIsOneAndWholeCharacters)
{
    // Level 57 is won, so the last unlocked one in the ticket is 58.
    LevelHelper::Instance().SaveOrUpdateLevel(57, 100, 1);
    const std::string zip = engine::Files::HomeFolder() + "/log.zip";
    // The length is given because the text holds a zero byte, at which it would otherwise end
    // after "PK". All 6 bytes have to arrive.
    engine::Files::Write(zip, std::string("PK\0log", 6));
    std::string umlauts;
    for (int i = 0; i < 3000; ++i)
        umlauts += "ü";
    auto ticket = Ticket(SupportCommand(std::string(150, 'a'), umlauts, zip));
    // Each umlaut takes two bytes in UTF-8, so the 6000 bytes are cut to 4096, which are 2048
    // whole characters. The address is cut from 150 to 100.
    EXPECT_EQ(ticket.body(), umlauts.substr(0, 2 * 2048));
    EXPECT_EQ(ticket.email().size(), 100u);
    EXPECT_EQ(ticket.logfile().size(), 6u);
    EXPECT_EQ(ticket.lastunlockedlevel(), "58");
    EXPECT_EQ(sent.back().url, "http://localhost:1/lcommand");
    // Without a path, or with one where no file is, the letter still goes out and the log field is
    // left unset rather than empty.
    for (const std::string& none : {std::string(), zip + "x"})
        EXPECT_FALSE(Ticket(SupportCommand("a@b", "help", none)).has_logfile());
}

TEST_F(SupportTest, AReportTellsWhatWasSaidAndByWhom)
{
    // What identifies the reported message is written into the text of the ticket, one line each
    // in a fixed order, and the name field carries the title instead of a person.
    auto ticket = Ticket(SupportCommand(ReportedMessage{"m1", "rude", 77, "Bob"}, "a@b", ""));
    EXPECT_EQ(ticket.body(),
              "Chat Message Report\nMessage Id:m1\nMessage:rude\nReported Id:77\nReported Name:Bob\nUser Message: \n"
              "User Email: a@b");
    EXPECT_EQ(ticket.name(), "Chat Message Report");
}

TEST_F(SupportTest, RemoteDataIsOnlyTakenWhenItIsNewAndReadable)
{
    wire::RemoteConfigData data;
    data.set_version(4);
    const std::vector<std::pair<Reply, int>> answers = {
        {Ok(data), 4},
        {{.result = Reply::Result::Finished, .status = 204}, 0},
        {{.result = Reply::Result::Finished, .status = 500, .body = data.SerializeAsString()}, 0},
        {Ok(""), 0},
        {Ok("\xff"), 0},
        {{}, 0}};
    // The status counts as well as the body: data that would be readable is not taken when it
    // comes with a 500. Each failure still ends in exactly one call, with no usable version.
    for (auto& [answer, version] : answers) {
        instead = {answer};
        int calls = 0, got = 0;
        // The checker is a temporary and gone before the reply arrives, so what is still under way
        // may not depend on it.
        RemoteConfigChecker("https://localhost/words", 3, [&](auto& received) {
            ++calls;
            got = received ? received->version() : 0;
        }).FetchData();
        Seconds(1);
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(got, version);
    }
}

TEST(BackendSerializer, RefusesWhatIsNoMessage)
{
    wire::GenericMessage message;
    message.set_type(wire::PING_MSG);
    std::string file = BackendSerializer::WriteWithLength(message) + "rest";
    std::string_view rest = file;
    EXPECT_EQ(BackendSerializer::ReadWithLength<wire::GenericMessage>(rest)->type(), wire::PING_MSG);
    EXPECT_EQ(rest, "rest");
    EXPECT_FALSE(BackendSerializer::ReadWithLength<wire::GenericMessage>(rest));

    // Write() throws for an unknown kind, while Read() below reports the same problem with an
    // empty result.
    message.set_type(wire::MessageTypes(200));
    EXPECT_THROW(BackendSerializer::Write(message), std::exception);
    wire::Response response;
    *response.add_messages() = message;
    EXPECT_FALSE(BackendSerializer::Read<wire::Response>(response.SerializeAsString()));
}

}  // namespace
