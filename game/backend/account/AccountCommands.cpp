#include "game/backend/account/AccountCommands.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "game/Prelude.h"
#include "game/backend/account/FbConnectAndLinkServices.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/SyncFullCommand.h"
#include "game/core/Numbers.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"

namespace game {

AutoLoginIdCommand::AutoLoginIdCommand() : CommandFor(wire::AUTO_LOGIN_ID_MSG), deviceId(Device::UniqueId()) {}

bool AutoLoginIdCommand::Succeeded(const wire::AutoLoginIdResponseMessage& answer)
{
    if (answer.status() <= 0) return false;
    Preferences::Set(PlayerPrefsKeys::LAST_DEVICE_ID, deviceId);
    return true;
}

void ConsentAddCommand::Write(wire::ConsentAddMessage& message)
{
    message.set_timestamp(record.timestamp);
    message.set_userid(record.userId);
}

bool ConsentAddCommand::Succeeded(const wire::ConsentAddResponseMessage& answer)
{
    ConsentHelper::Instance().ConsumeConsentUser(answer.userid());
    return true;
}

bool ConsentAddCommand::Failed(const Reply& reply)
{
    if (!reply.IsRefusal) ConsentHelper::Instance().TrySendCommandsAgain();
    return false;
}

bool LinkDeviceLoginCommand::Succeeded(const wire::LinkDeviceLoginResponseMessage& answer)
{
    const std::vector<std::string> parts = Split(answer.result(), ' ');
    auto id = parts.size() == 3 && parts[0] == "ok" ? ReadNumber<std::int64_t>(parts[1]) : std::nullopt;
    if (!id || *id <= 0 || parts[2].empty()) return false;
    wire::UserMetaData user;
    user.set_userid(*id);
    user.set_token(parts[2]);
    FbConnectAndLinkServices::SwitchUser(user, false);
    return true;
}

void LinkDeviceLoginCommand::CallBack()
{
    if (!result) return CommandFor::CallBack();
    BackendCaller::Instance().Send(
        Batch(SyncFullCommand(), [done = std::exchange(onComplete, nullptr)](const FullSync&) {
            if (done) done(true);
        }));
}

}  // namespace game
