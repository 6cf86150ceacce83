/*
 * Asks for this device's user by device id and, where there is a cloud service, cloud account, and
 * stores the id and token from the answer. The result tells BackendCaller whether a full sync has
 * to follow.
 */
#include "game/backend/account/LoginCommand.h"

#include "engine/device/Device.h"
#include "game/Prelude.h"
#include "game/backend/progress/AccountProgress.h"
#include "game/core/account/CloudService.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"

namespace game {

void LoginCommand::Write(wire::LoginMessage& message)
{
    // Noted while writing, before the answer can change anything on the device.
    isFirst = FastPropertiesHelper::Instance().SyncId() == 0 &&
              !InventoryHelper::Instance().IsSynced(InventoryItemType::Coins);
    message.set_autologinid(Device::UniqueId());
    if (const CloudService* cloud = MorvexNativeTools::Instance().GetCloudService()) {
        message.set_clouduserid(cloud->ActiveCloudUser().UserId);
        message.set_cloudusertoken(cloud->ActiveCloudUser().UserToken);
    }
}

Login LoginCommand::Succeeded(const wire::LoginResponseMessage& answer)
{
    // Thrown before anything is stored, so a bad answer leaves the identity as it was.
    if (answer.user().userid() <= 0 || answer.user().token().empty())
        throw std::invalid_argument("a login without a user");
    UserIdHelper& user = UserIdHelper::Instance();
    user.SetUserId(answer.user().userid());
    user.SetToken(answer.user().token());
    user.SetFacebookName("");
    user.WriteToDb();

    bool restore = answer.user().restore() == 1;
    if (!restore) MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(answer.servertime(), {});
    // With restore on a device that has synced before, waiting is neither started nor stopped
    // here.
    if (!restore)
        AccountProgress::StopAwaiting();
    else if (isFirst)
        AccountProgress::Await();

    ConsentHelper& consent = ConsentHelper::Instance();
    bool consented = answer.consentaccepted() == 1;
    if (!consented) consent.AddConsentUser(user.UserId());
    // MarkShowConsent is reached only when the initial consent was accepted earlier and the server
    // has none for this user.
    if (!consent.IsInitialConsentAccepted()) {
        consent.AcceptInitialConsent();
        consent.UpdateConsentUserTimestamps();
    } else if (!consented) {
        consent.MarkShowConsent();
    }
    return {true, restore};
}

}  // namespace game
