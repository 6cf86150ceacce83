/*
 * Sends the ping and works out from its answer what comes next. `Succeeded` and `Failed` only
 * record that step in `next`; `CallBack` carries it out once the command's own callback has run. A
 * good answer first sets the features, then checks the lives if that feature is on, and only then
 * moves the clock and lets the sync ids be compared. The outcome is another ping, a full sync, the
 * start commands or nothing.
 */
#include "game/backend/status/PingCommand.h"

#include "engine/files/Preferences.h"
#include "game/backend/batches/CommandManager.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/Recovery.h"
#include "game/backend/status/ServerFeatures.h"
#include "game/core/account/CloudService.h"
#include "game/core/clock/BitwiseUtils.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/support/SupportHelper.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::PingReply> Tell;

/// Bits of the answer. The first two ask for something, the others stand for features.
enum Bit { SendLogs = 0, ClearCloudBackup = 1, CheckLives = 8, Support = 9, SingleChatEndpoint = 10, Notify = 11 };

Routine PingAgain()
{
    co_await Constants::PointFiveSeconds;
    BackendCaller::Instance().Send(Batch(PingCommand()));
}

}  // namespace

wire::GenericMessage PingCommand::CreateBackendGenericMessage()
{
    LifeHackHelper::PingSent();
    // Noted when the message is made, so the answer is later compared with what the device knew at
    // that moment, even if its id has changed since.
    namedSyncId = FastPropertiesHelper::Instance().SyncId();
    return CommandFor::CreateBackendGenericMessage();
}

bool PingCommand::Succeeded(const wire::PingResponseMessage& answer)
{
    CheckServerTime(answer.servertime());
    if (IsStale()) return false;
    // `IsFullSyncNeeded` reads this, here and again in `CallBack`, so it has to be set first.
    pong = answer;
    // Until both agree, the device goes on naming what it really has.
    if (IsFullSyncNeeded()) FastPropertiesHelper::Instance().SetSyncId(namedSyncId);
    ProcessRequestedCommands(pong.command());
    // Must come before the question below, which reads the life check's flag that this answer has
    // just set.
    ProcessFeatureFlags(pong.command());
    if (LifeHackHelper::FeatureFlagLifeHack()) {
        LifeStatusHelper& lives = LifeStatusHelper::Instance();
        lives.CurrentLifeData();
        // Already known as hacked and with no new check due: the clock isn't moved and `next`
        // isn't set, so no comparison follows.
        if (LifeHackHelper::IsHacked() && !LifeHackHelper::NeedHackCheck()) return true;
        // Has to come before the clock is updated, since that update resets the count of earned
        // lives that is checked here.
        bool valid = lives.CheckEarnedLifeCountIsValid(pong.servertime());
        LifeHackHelper::Hacked(!valid);
        if (!valid) {
            LogManager::Warning(LogTags::PingReply, "Full sync is needed because of life hack.");
            next = Next::SyncFull;
            return true;
        }
    }
    MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(pong.servertime(), {});
    next = Next::Compare;
    return true;
}

bool PingCommand::Failed(const Reply&)
{
    MorvexDateTime::GoOffline();
    MorvexDateTime::RecordTime();
    next = LifeHackHelper::PingFailed() ? Next::PingAgain : Next::Nothing;
    return false;
}

void PingCommand::CallBack()
{
    CommandFor::CallBack();
    if (next == Next::PingAgain) RoutineRunner::Instance().Start(PingAgain(), nullptr);
    if (next == Next::SyncFull) Recovery::SyncFull();
    // When the delta inventory is recent, neither a full sync nor the start commands follow the
    // comparison.
    if (next != Next::Compare || InventoryHelper::IsDeltaInventoryRecent()) return;
    if (IsFullSyncNeeded())
        Recovery::SyncFull();
    else
        CommandManager::SendGameStartCommands();
}

bool PingCommand::IsFullSyncNeeded() const
{
    const std::string& device = UserIdHelper::Instance().DeviceId();
    Tell("Device:{0}, SyncId:{1}. Server's last device:{2}, SyncId:{3}", device, namedSyncId, pong.lastdeviceid(),
         pong.syncid());
    // `Skip` switches off only the comparison of devices; the sync ids must still agree.
    if (pong.lastdeviceid() != Skip && pong.lastdeviceid() != device) return true;
    // The server may be one step ahead: if the device named 7, then 7 and 8 are fine, while 6 or 9
    // call for a full sync. The sum is made in 64 bits, so it can't overflow at the largest int.
    return pong.syncid() != namedSyncId && std::int64_t(pong.syncid()) != std::int64_t(namedSyncId) + 1;
}

void PingCommand::ProcessRequestedCommands(int bits)
{
    if (BitwiseUtils::IsBitSet(bits, SendLogs)) LogsWanted();
    if (BitwiseUtils::IsBitSet(bits, ClearCloudBackup)) {
        Tell("Clear cloud data requested.");
        CloudService::ClearCloudData();
    }
}

void PingCommand::ProcessFeatureFlags(int bits)
{
    // Each feature is set from its bit in both directions, so a bit missing from the next answer
    // switches the feature off again.
    LifeHackHelper::SetFeatureFlagLifeHack(BitwiseUtils::IsBitSet(bits, CheckLives));
    SupportHelper::ProcessFeatureFlag(BitwiseUtils::IsBitSet(bits, Support));
    ServerFeatures::Instance().SingleConnectionEndpoint = BitwiseUtils::IsBitSet(bits, SingleChatEndpoint);
    Preferences::Set(PlayerPrefsKeys::NOTIFICATIONS_FLAG, int(BitwiseUtils::IsBitSet(bits, Notify)));
}

}  // namespace game
