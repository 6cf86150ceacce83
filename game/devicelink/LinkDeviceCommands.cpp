/*
 * Logs this device in with a ticket from another one. `Succeeded` reads the answer and switches
 * the user; `CallBack` then fetches that player's full progress before it reports success.
 */
#include "game/devicelink/LinkDeviceCommands.h"

#include "game/backend/account/FbConnectAndLinkServices.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/SyncFullCommand.h"
#include "game/core/Numbers.h"
#include "game/core/identity/UserIdHelper.h"

namespace game {

void LinkDeviceLoginCommand::Write(wire::LinkDeviceLoginMessage& message)
{
    if (!UserIdHelper::CanStoreAccount()) throw std::runtime_error("no account can be stored now");
    message.set_linkticket(ticket);
}

bool LinkDeviceLoginCommand::Succeeded(const wire::LinkDeviceLoginResponseMessage& answer)
{
    const std::vector<std::string> parts = Split(answer.result(), ' ');
    auto id = parts.size() == 3 && parts[0] == "ok" ? ReadNumber<std::int64_t>(parts[1]) : std::nullopt;
    // The answer must be "ok", a positive id and a token: "ok 512 abc" switches to user 512, while
    // "ok 0 abc" changes nothing.
    if (!id || *id <= 0 || parts[2].empty()) return false;
    wire::UserMetaData user;
    user.set_userid(*id);
    user.set_token(parts[2]);
    FbConnectAndLinkServices::SwitchUser(user, ComesBy::LinkingDevice);
    return true;
}

void LinkDeviceLoginCommand::CallBack()
{
    if (!result) return CommandFor::CallBack();
    // The handler moves into the batch, so it hears of the success only once the sync is over.
    BackendCaller::Instance().Send(
        Batch(SyncFullCommand(), [done = std::exchange(onComplete, nullptr)](const FullSync&) {
            if (done) done(true);
        }));
}

}  // namespace game
