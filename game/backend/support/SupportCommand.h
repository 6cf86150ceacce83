#pragma once
#include <optional>
#include <string>

#include "game/backend/calls/Command.h"

namespace game {

/// A message of the team's chat that a player complains about.
struct ReportedMessage {
    std::string Id, Message;
    std::int64_t FromId = 0;
    std::string FromName;
};

/// A player's letter to the support. True when it has arrived.
class SupportCommand : public CommandFor<wire::SendTicketMessage> {
public:
    /// With the zipped log, if there is one.
    SupportCommand(std::string email, std::string message, std::string pathToZippedFile)
        : CommandFor(wire::SEND_TICKET_MSG),
          email(std::move(email)),
          message(std::move(message)),
          pathToZippedFile(std::move(pathToZippedFile))
    {
    }
    SupportCommand(ReportedMessage reported, std::string email, std::string message)
        : SupportCommand(std::move(email), std::move(message), "")
    {
        chatMessage = std::move(reported);
    }
    int GetTimeout() const override { return 20; }

    /// So many characters at most, and only whole ones.
    static std::string max(const std::string& text, int count);

private:
    void Write(wire::SendTicketMessage& ticket) override;
    std::string ReportText() const;

    std::string email, message, pathToZippedFile;
    std::optional<ReportedMessage> chatMessage;
};

/// Gives the support's staff the player's zipped log, under the name that they know.
class UploadLogFileCommand : public CommandFor<wire::SendLogFileMessage> {
public:
    UploadLogFileCommand(std::string fileName, std::string pathToZippedFile)
        : CommandFor(wire::SEND_LOG_FILE_MSG),
          fileName(std::move(fileName)),
          pathToZippedFile(std::move(pathToZippedFile))
    {
    }
    int GetTimeout() const override { return 20; }

private:
    void Write(wire::SendLogFileMessage& message) override;
    std::string fileName, pathToZippedFile;
};

}  // namespace game
