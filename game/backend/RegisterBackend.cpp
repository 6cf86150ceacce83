#include "game/backend/RegisterBackend.h"

#include "game/backend/account/AccountCommands.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/SyncCommands.h"
#include "game/backend/status/CommandManager.h"
#include "game/backend/status/PingCommand.h"
#include "game/backend/support/SupportCommand.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/InventoryHelper.h"

namespace game {

void RegisterBackend()
{
    static constexpr auto Send = [](Batch batch) { BackendCaller::Instance().Send(std::move(batch)); };
    BackendLink::sendPing = [] { Send(Batch(PingCommand())); };
    BackendLink::sendConsents = [](const std::vector<ConsentRecord>& records) {
        Batch batch;
        for (const ConsentRecord& record : records)
            batch.Add(ConsentAddCommand(record));
        Send(std::move(batch));
    };
    BackendLink::sendLogFile = [](const std::string& name, const std::string& path) {
        Send(Batch(UploadLogFileCommand(name, path)));
    };
    BackendLink::cameBack = CommandManager::SendFocusInCommands;
    PlayerLink::sendInventory = [](std::function<void()> replied) {
        Send(Batch(SyncInventoryCommand(), [replied](bool told) {
            replied();
            // What has changed meanwhile.
            if (told && SyncInventoryCommand::ShouldPerformed()) InventoryHelper::Instance().InventoryChanged();
        }));
    };
}

}  // namespace game
