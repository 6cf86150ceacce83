/*
 * Connects the support to the rest of the game: its dialog, the server's wish for logs and the
 * upload of a log file. RegisterSupport has to run before any of these is used.
 */
#include "game/support/RegisterSupport.h"

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/status/PingCommand.h"
#include "game/core/identity/Settings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/BackendLink.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/support/SupportCommand.h"
#include "game/support/SupportDialog.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::PingReply> Tell;

void SendLogs()
{
    Tell("Forced log requested.");
    LogManager::CompressAsync([](bool zipped, const std::string& path) {
        // Without a zipped log there is no letter, unlike one from the player, which goes without
        // it.
        if (!zipped) return;
        // Reuses the player's letter, with a configured sender and a fixed text.
        SupportCommand letter(Settings::Get("ForcedLogSender", "logs@localhost"), "FORCED Ticket", path);
        BackendCaller::Instance().Send(
            Batch(std::move(letter), [](bool sent) { Tell("Forced log result: {0}", sent); }));
    });
}

}  // namespace

void RegisterSupport()
{
    DialogLibrary::SupportTicketDialog = &SupportDialog::Prefab;
    PingCommand::LogsWanted.Listen(SendLogs);
    BackendLink::sendLogFile = [](const std::string& name, const std::string& path) {
        AskServer(UploadLogFileCommand(name, path));
    };
}

}  // namespace game
