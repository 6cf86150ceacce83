/*
 * Sends the social network's token with the device's id and turns the answer into a switch of
 * user, a reward for a first connection and a record of consent. Both directions throw before
 * anything is changed when a precondition fails.
 */
#include "game/social/network/ConnectToFacebookCommand.h"

#include "engine/device/Device.h"
#include "game/Prelude.h"
#include "game/backend/account/FbConnectAndLinkServices.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/InventoryHelper.h"

namespace game {

void ConnectToFacebookCommand::Write(wire::FacebookConnectMessage& message)
{
    if (token.empty()) throw std::logic_error("Not connected to FB but!");
    if (!UserIdHelper::CanStoreAccount()) throw std::runtime_error("no account can be stored now");
    message.set_fbtoken(token);
    message.set_autologinid(Device::UniqueId());
}

SocialConnection ConnectToFacebookCommand::Succeeded(const wire::FacebookConnectResponseMessage& answer)
{
    const wire::UserMetaData& user = answer.user();
    // An id of 0 or less, or an empty token, stops here, while the present account is still
    // untouched.
    if (user.userid() <= 0 || user.token().empty()) throw std::invalid_argument("a connection without a user");
    bool isNew = answer.newfbuser() == 1, consented = answer.consentaccepted() == 1;
    // The switch comes before the coins and the consent, which are meant for the user who has just
    // been answered.
    bool changed = FbConnectAndLinkServices::SwitchUser(user, ComesBy::SigningIn);
    if (isNew) InventoryHelper::Instance().AddItemAmount(InventoryItemType::Coins, FacebookConnectReward, Sync::Soon);
    ConsentHelper& consent = ConsentHelper::Instance();
    if (!consented) {
        consent.AddConsentUser(user.userid());
        consent.MarkShowConsent();
    }
    consent.SendConsentData();
    return {true, changed, isNew};
}

}  // namespace game
