/*
 * Passes the current user id to the crash reporter, has cloud data updated if there is a cloud
 * service, and drops the stored device id, after which RegisterBackend's part can add
 * AutoLoginIdCommand again.
 */
#include "game/backend/account/UserIdChangeListener.h"

#include "engine/files/Preferences.h"
#include "game/core/account/CloudService.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/CrashReporter.h"
#include "game/core/stores/PlayerPrefsKeys.h"

namespace game {

void UserIdChangeListener::UserIdChanged()
{
    CrashReporter::userKnown(std::to_string(UserIdHelper::Instance().UserId()));
    if (CloudService* cloud = MorvexNativeTools::Instance().GetCloudService()) cloud->UpdateCloudData();
    // The server is told again which device he plays on.
    Preferences::Delete(PlayerPrefsKeys::LAST_DEVICE_ID);
}

}  // namespace game
