/*
 * Makes another user the one who plays here, or renews the data of the same one. What belongs to
 * the old user is dealt with first, then the new identity is written, and last the inbox, push
 * tags and listeners follow it.
 */
#include "game/backend/account/FbConnectAndLinkServices.h"

#include <string>

#include "game/backend/progress/AccountProgress.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/inbox/ResetManager.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerLink.h"

namespace game {

bool FbConnectAndLinkServices::SwitchUser(const wire::UserMetaData& user, ComesBy way)
{
    UserIdHelper& identity = UserIdHelper::Instance();
    const std::int64_t before = identity.UserId();
    bool other = before != user.userid();
    if (other) {
        LogManager::Debug(LogTags::ConnectToFacebookCommand, "User Id is changed. Old:{0} New:{1}", before,
                          user.userid());
        // Must come before the new id is set, as ReInit may save the current one. With 0 nobody
        // played here before.
        if (before != 0) ReInit(way);
    }
    identity.SetUserId(user.userid());
    identity.SetToken(user.token());
    identity.SetFacebookId(user.fbid());
    identity.SetFacebookToken(user.fbtoken());
    identity.SetFacebookName("");
    identity.WriteToDb();
    if (other || way == ComesBy::SigningIn) identity.SetWaitsToo(way == ComesBy::LinkingDevice);
    const std::string id = std::to_string(user.userid());
    InboxDAO::Instance().LoadFromFile(id);
    PlayerLink::setPushTag(Constants::PushFBTag, user.fbid());
    PlayerLink::setPushTag(Constants::PushUserIdTag, id);
    PlayerLink::userChanged(other);
    return other && before != 0;
}

void FbConnectAndLinkServices::ReInit(ComesBy way)
{
    // Who has signed in while another account waits can do so again.
    UserIdHelper& user = UserIdHelper::Instance();
    // An account that waits already, without WaitsToo, is kept as the way back: the one being left
    // doesn't replace it.
    if (way == ComesBy::SigningIn && (user.OldUserId() == 0 || user.WaitsToo())) user.SaveCurrentUserIdAndToken();
    ResetManager::ResetAll();
    AccountProgress::Await();
}

}  // namespace game
