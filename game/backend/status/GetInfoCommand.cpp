/*
 * Stores the highest level and the oldest permitted version from the server's answer, tells the
 * listeners, and then shows or withdraws the demand for an update. A failed call makes the same
 * check with what was stored earlier.
 */
#include "game/backend/status/GetInfoCommand.h"

#include "game/core/Numbers.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Constants.h"

namespace game {

bool GetInfoCommand::Succeeded(const wire::GetInfoResponseMessage& answer)
{
    if (!answer.has_clientinfo()) throw std::invalid_argument("an answer without the server's levels");
    if (IsStale()) return false;
    ServerInfoDataHelper::Instance().UpdateServerInfo(answer.clientinfo().maxlevel(), answer.serverversion(),
                                                      answer.clientinfo().forceminandroidversion());
    // Comes after the update, so listeners that look into `ServerInfoDataHelper` find the new
    // values.
    Received(answer);
    ShowForceUpdateMessageIfNecessary();
    return true;
}

bool GetInfoCommand::Failed(const Reply&)
{
    ShowForceUpdateMessageIfNecessary();
    return false;
}

void GetInfoCommand::ShowForceUpdateMessageIfNecessary()
{
    // Versions are compared as whole numbers, and an equal one passes: with an oldest of 120,
    // build 119 gets the message and build 120 has it cancelled.
    int oldest = ParseInt(ServerInfoDataHelper::Instance().ClientMinVersion().value_or(""));
    if (ParseInt(Constants::Version) < oldest)
        MorvexNativeTools::Instance().ShowForceUpdateMessage();
    else
        MorvexNativeTools::Instance().CancelForceUpdateMessage();
}

}  // namespace game
