#pragma once
#include <string>

#include "game/core/PerStart.h"
#include "game/map/hud/displays/CoinsOnTheWay.h"
#include "game/social/network/SocialNetwork.h"

namespace game {

/// What the player is told after signing in or out, and where.
enum class FacebookDialogRequest {
    None,
    /// On the map, which is entered anew.
    LoginInOk,
    LogOutOk,
    /// In the scene that he is in, which goes on.
    NoSceneLoad
};

/// Links the player's account with the social network, and parts them again. Who signs in goes on with the account that
/// belongs to him there; who signs out, with the one before.
class LoginUtils {
public:
    // Where a sign-in was begun, for statistics.
    static constexpr const char *FbConnectFromPopup = "popup", *FbConnectFromLeaderboard = "leaderboard",
                                *FbConnectFromPrelevel = "prelevel_leaderboard",
                                *FbConnectFromLevel = "levelcompleted_leaderboard", *FbConnectFromSettings = "settings";

    /// What the map has to tell.
    static inline PerStart<FacebookDialogRequest> LatestEvent = FacebookDialogRequest::None;
    /// For the first time with the social network: they fly when the player has been told.
    static inline PerStart<CoinsOnTheWay> Reward;

    /// Whether the player is signed in now. He has been told if not.
    static Question<bool> StartLogin(const std::string& referrer, FacebookDialogRequest then);
    static void StartLogout();
    /// One of the two is under way.
    static bool IsBusy();

    /// For whoever has asked the network something with the player's token: false when the answer is of no use, be it
    /// that somebody else plays now. Who isn't signed in there any more isn't here either; account and progress stay.
    static bool Accept(NetworkResult result, const std::string& token);

private:
    static Routine LogIn(std::string referrer, FacebookDialogRequest then, std::function<void(bool)> answer);
    static RoutineFor<bool> Connect(std::string referrer, FacebookDialogRequest then);
    static Routine LogOut();
    static void SoftLogout();
};

}  // namespace game
