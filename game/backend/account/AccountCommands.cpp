/*
 * Tells the server which device logs in as this player and which consents were given, and notes on
 * the device what it has accepted.
 */
#include "game/backend/account/AccountCommands.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "game/Prelude.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"

namespace game {

// The id is read once here, so the one stored on success is the one that was sent.
AutoLoginIdCommand::AutoLoginIdCommand() : CommandFor(wire::AUTO_LOGIN_ID_MSG), deviceId(Device::UniqueId()) {}

bool AutoLoginIdCommand::Succeeded(const wire::AutoLoginIdResponseMessage& answer)
{
    // Nothing is stored then, so a later batch adds the command again.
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

}  // namespace game
