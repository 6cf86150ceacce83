/*
 * Checks the limit on reporting chat messages and the ticket that a report becomes. Ten reports
 * pass, the next is refused with a text on the map, and after 60 seconds there is room again.
 */
#include "game/map/hud/FadingAndFloatingText.h"
#include "game/social/chat/ChatReport.h"
#include "tests/backend/PlayedServer.h"
#include "tests/map/MapScreen.h"

using namespace game;

namespace {

struct ChatReportTest : tests::MapScreen {};

TEST_F(ChatReportTest, ChatReportsAreLimited)
{
    MapManager& map = Open();
    auto& reports = Make<ChatReports>();
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(reports.CanSendReportMessage(std::to_string(i)));
    EXPECT_FALSE(map.ErrorMessage->GetObject().IsActive());
    EXPECT_FALSE(reports.CanSendReportMessage("10"));
    EXPECT_EQ(map.ErrorMessage->TextItSelf->text, Texts::Get("ChatReportWait"));

    Clock::ShiftRealTime(60);
    EXPECT_TRUE(reports.CanSendReportMessage("10"));
    reports.AddReportedMessage("10");
    EXPECT_FALSE(reports.CanSendReportMessage("10"));
    EXPECT_EQ(map.ErrorMessage->TextItSelf->text, Texts::Get("ChatReportedBefore"));
    // Asking doesn't mark a message as reported, AddReportedMessage does. So the same id passes
    // ten times here and then fails because of the limit.
    for (int i = 0; i < 10; ++i)  // a new window
        EXPECT_TRUE(reports.CanSendReportMessage("more"));
    EXPECT_FALSE(reports.CanSendReportMessage("more"));
}

struct ComplaintTest : tests::PlayedServer {};

TEST_F(ComplaintTest, TellsWhatWasSaidAndByWhom)
{
    AskServer(ChatReportCommand({"m1", "rude", 77, "Bob"}, "a@b", ""));
    Seconds(1);
    auto ticket = BodyOf<wire::SendTicketMessage>(SEND_TICKET_MSG);
    // The player wrote nothing of his own, yet the line for it stays in the body.
    EXPECT_EQ(ticket.body(),
              "Chat Message Report\nMessage Id:m1\nMessage:rude\nReported Id:77\nReported Name:Bob\nUser Message: \n"
              "User Email: a@b");
    EXPECT_EQ(ticket.name(), "Chat Message Report");
}

}  // namespace
