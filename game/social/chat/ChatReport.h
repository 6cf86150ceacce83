#pragma once
#include <string>
#include <vector>

#include "game/core/SceneSingleton.h"
#include "game/support/SupportCommand.h"
#include "game/support/SupportDialog.h"

namespace game {

/// A message of the team's chat that a player complains about.
struct ReportedMessage {
    std::string Id, Message;
    std::int64_t FromId = 0;
    std::string FromName;
};

/// A complaint to the support, with what was said and by whom.
class ChatReportCommand : public SupportCommand {
public:
    ChatReportCommand(ReportedMessage reported, std::string email, std::string message)
        : SupportCommand(std::move(email), std::move(message), ""), reported(std::move(reported))
    {
    }

private:
    void Write(wire::SendTicketMessage& ticket) override;
    ReportedMessage reported;
};

/// Takes the complaint.
class ChatReportDialog : public SupportDialog {
public:
    static const Template Prefab;
    void SetChatMessage(ReportedMessage message) { reported = std::move(message); }

protected:
    bool HasLog() const override { return false; }
    Question<bool> Send(const std::string& email, const std::string& message, const std::string& log) override;
    void Delivered() override;

private:
    ReportedMessage reported;
};

/// Nobody complains twice about the same, or all the time. What he has complained about is forgotten with the map.
class ChatReports : public SceneSingleton<ChatReports> {
public:
    /// Whether this message may be reported now; tells the player why not.
    bool CanSendReportMessage(const std::string& messageId);
    void AddReportedMessage(const std::string& messageId) { reported.push_back(messageId); }

private:
    std::vector<std::string> reported;
    int counter = 0;
    /// Real time at which the first of the counted reports was sent.
    double countedSince = 0;
};

}  // namespace game
