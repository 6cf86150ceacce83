#include "game/social/chat/ChatReport.h"

#include <algorithm>

#include "engine/core/Characters.h"
#include "engine/core/Clock.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/core/identity/Settings.h"
#include "game/social/SocialHelper.h"

namespace game {

namespace {

constexpr double ReportWindow = 60;  // seconds
constexpr int ReportsEachWindow = 10;

}  // namespace

void ChatReportCommand::Write(wire::SendTicketMessage& ticket)
{
    SupportCommand::Write(ticket);
    ticket.set_email(Settings::Get("ChatReportReceiver", "chat@localhost"));
    ticket.set_name("Chat Message Report");
    ticket.set_subject(Settings::Get("GameName", "Game") + " Chat Message Report");
    ticket.set_body("Chat Message Report\nMessage Id:" + reported.Id + "\nMessage:" + reported.Message +
                    "\nReported Id:" + std::to_string(reported.FromId) + "\nReported Name:" + reported.FromName +
                    "\nUser Message: " + FirstCharacters(message, LongestMessage) +
                    "\nUser Email: " + FirstCharacters(email, LongestEmail));
}

const Template ChatReportDialog::Prefab = DialogTemplate<ChatReportDialog>(
    "ChatReportDialog", [](ChatReportDialog& dialog, DialogPage& page) { Build(dialog, page, "Report"); });

Question<bool> ChatReportDialog::Send(const std::string& email, const std::string& message, const std::string&)
{
    return AskServer(ChatReportCommand(reported, email, message));
}

void ChatReportDialog::Delivered()
{
    ChatReports::Instance().AddReportedMessage(reported.Id);
}

bool ChatReports::CanSendReportMessage(const std::string& messageId)
{
    auto refuse = [](const char* term) {
        SocialHelper::Say(term);
        return false;
    };
    if (std::ranges::find(reported, messageId) != reported.end()) return refuse("ChatReportedBefore");
    if (counter == 0) countedSince = Clock::RealTime();
    if (Clock::RealTime() - countedSince >= ReportWindow) {
        counter = 0;
        return true;
    }
    return ++counter <= ReportsEachWindow || refuse("ChatReportWait");
}

}  // namespace game
