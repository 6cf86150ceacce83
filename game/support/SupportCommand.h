#pragma once
#include <string>

#include "game/backend/calls/Command.h"

namespace game {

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
    int GetTimeout() const override { return 20; }

protected:
    static constexpr int LongestMessage = 2048, LongestEmail = 100;
    void Write(wire::SendTicketMessage& ticket) override;

    std::string email, message, pathToZippedFile;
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
