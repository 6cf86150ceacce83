/*
 * Connects the social network to the rest of the game at one point: it chooses the network, adds
 * rows to the settings, and fills the hooks through which the map, the friends strip, the start
 * and the player's reset reach it. Several hooks keep addresses or functions for later, so what
 * they refer to has to outlive the call.
 */
#include "game/social/network/RegisterNetwork.h"

#include "game/backend/calls/NetworkHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/outward/PlayerListener.h"
#include "game/map/MapLinks.h"
#include "game/map/dialogs/SettingsDialog.h"
#include "game/map/steps/MapSteps.h"
#include "game/shell/start/StartSteps.h"
#include "game/social/friends/FBFriendsManager.h"
#include "game/social/friends/FacebookFriendsHelper.h"
#include "game/social/friends/FacebookImageUtils.h"
#include "game/social/invites/InviteFriendsDialog.h"
#include "game/social/network/LoginUtils.h"
#include "game/social/network/PlayedNetwork.h"
#include "game/social/network/SignInDialogs.h"
#include "game/social/strip/HighScoresPanel.h"

namespace game {

namespace {

/// Rows of the settings.
void AddSettings(SettingsDialog&, DialogPage& page)
{
    Screen row = page.Row();
    // Decided when the page is built: a connected player gets the question before signing out,
    // while others start the sign-in directly.
    if (UserIdHelper::Instance().IsConnectedToFb())
        row.Button("Disconnect", "red",
                   [] { NetworkHelper::ShowIfConnected(&FacebookLogoutConfirmation::Prefab, false); });
    else
        row.Button("Connect", "blue",
                   [] { LoginUtils::StartLogin(LoginUtils::FbConnectFromSettings, FacebookDialogRequest::LoginInOk); });
    row.Button("InviteFriends", "green", [] { NetworkHelper::ShowIfConnected(&InviteFriendsDialog::Prefab, false); });
}

// Friends belong to the user, so both stores are emptied when the player is reset.
struct Forgetting : IPlayerListener {
    void PlayerReset() override
    {
        FBFriendsManager::Instance().Reset();
        FacebookFriendsHelper::Instance().Reset();
    }
} forgetting;

}  // namespace

void RegisterNetwork()
{
    // Static, because Current keeps its address after this function has returned.
    static PlayedNetwork played;
    SocialNetwork::Current = &played;
    SettingsDialog::AddPart(AddSettings);
    static FacebookStatusAnimation status;
    MapSteps::Set(MapStep::FacebookStatus, status);
    // Looks at LatestEvent whenever it is called, so it turns false once FacebookStatusAnimation
    // has told the news.
    MapLinks::HasSignInNews = [] { return LoginUtils::LatestEvent != FacebookDialogRequest::None; };
    FriendsStrip::Room = HighScoresPanel::Room;
    FriendsStrip::ShowBelow = HighScoresPanel::ShowBelow;
    StartSteps::Add(StartStep::FriendPictures, FacebookImageUtils::ClearTemporaryImages);
    PlayerListeners.Add(forgetting);
    // The network may lead the player out of the game to sign in.
    BackendLink::cameBack = [inform = static_cast<const std::function<void()>&>(BackendLink::cameBack)] {
        // The handler set before was copied into the capture ahead of being replaced, and still
        // runs except while signing in or out. It may be empty, and calling an empty std::function
        // would throw.
        if (!LoginUtils::IsBusy() && inform) inform();
    };
}

}  // namespace game
