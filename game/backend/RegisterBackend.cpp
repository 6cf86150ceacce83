/*
 * Ties the backend to the rest of the game: it says which commands go into the requests the game
 * sends by itself, and fills the hooks through which other code asks for a request. The parts run
 * anew for each batch, so their conditions are those of the moment the batch is built, not of
 * registration. What the hooks send goes to BackendCaller, for cameBack by way of CommandManager.
 */
#include "game/backend/RegisterBackend.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "game/backend/account/AccountCommands.h"
#include "game/backend/account/UserIdChangeListener.h"
#include "game/backend/batches/CommandManager.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/AccountProgress.h"
#include "game/backend/progress/SyncCommands.h"
#include "game/backend/status/GetInfoCommand.h"
#include "game/backend/status/PingCommand.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/shell/start/StartSteps.h"

namespace game {

namespace {

void RegisterParts()
{
    BatchParts::Set(BatchPlace::ServerInfo, [](Batch& batch, Occasion) { batch.Add(GetInfoCommand()); });
    BatchParts::Set(BatchPlace::Ping, [](Batch& batch, Occasion) {
        // Left out only when both hold: hacked and restored.
        if (!LifeHackHelper::IsHacked() || !LifeHackHelper::IsRestored()) batch.Add(PingCommand());
    });
    BatchParts::Set(BatchPlace::Levels, [](Batch& batch, Occasion) {
        // The command that was asked is also the one that is added.
        SyncLevelCommand levels;
        if (levels.ShouldPerformed()) batch.Add(std::move(levels));
    });
    BatchParts::Set(BatchPlace::Inventory, [](Batch& batch, Occasion) {
        if (SyncInventoryCommand::ShouldPerformed()) batch.Add(SyncInventoryCommand());
    });
    BatchParts::Set(BatchPlace::DeviceId, [](Batch& batch, Occasion) {
        // The id is stored when the server accepts AutoLoginIdCommand and deleted when the user
        // changes, so the command is added again until it succeeds.
        bool isNew = Device::UniqueId() != Preferences::GetString(PlayerPrefsKeys::LAST_DEVICE_ID);
        if (isNew && UserIdHelper::Instance().UserId() > 0) batch.Add(AutoLoginIdCommand());
    });
}

}  // namespace

void RegisterBackend()
{
    RegisterParts();
    StartSteps::Add(StartStep::UserIdChanged, UserIdChangeListener::UserIdChanged);
    StartSteps::Add(StartStep::UserIdChanged, AccountProgress::KeepAsking);
    // The flag is ignored: SwitchUser also calls this when the same user signs in again.
    PlayerLink::userChanged.Listen([](bool) { UserIdChangeListener::UserIdChanged(); });
    static constexpr auto Send = [](Batch batch) { BackendCaller::Instance().Send(std::move(batch)); };
    BackendLink::sendPing = [] { Send(Batch(PingCommand())); };
    BackendLink::sendConsents = [](const std::vector<ConsentRecord>& records) {
        Batch batch;
        for (const ConsentRecord& record : records)
            batch.Add(ConsentAddCommand(record));
        Send(std::move(batch));
    };
    BackendLink::cameBack = CommandManager::SendFocusInCommands;
    PlayerLink::sendInventory = [](std::function<void()> replied) {
        Send(Batch(SyncInventoryCommand(), [replied](bool told) {
            // Called whether the server was told or not; an empty function would throw here.
            replied();
            // What has changed meanwhile.
            if (told && SyncInventoryCommand::ShouldPerformed()) InventoryHelper::Instance().InventoryChanged();
        }));
    };
}

}  // namespace game
