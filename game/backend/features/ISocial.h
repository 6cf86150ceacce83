#pragma once
#include <string>
#include <vector>

#include "game/backend/calls/Reply.h"
#include "game/backend/features/Feature.h"

namespace game {

/// Teams, chat and friends.
struct ISocial : Feature<ISocial> {
    /// Another user plays here, or the same one under another name: the chat connects anew.
    virtual void RefreshUser() {}
    /// Before that, for what else is kept for a user.
    virtual void UserIdChanged() {}
    virtual void UseSingleConnectionEndpoint(bool) {}
    /// The access token of the social network; empty for who isn't signed in there.
    virtual std::string FacebookAccessToken() { return ""; }
    virtual void AddFriendScores(int /*level*/, const std::vector<wire::FriendScore>&) {}
};

/// The stored leaderboards.
struct ILeaderboards : Feature<ILeaderboards> {
    enum Type { Global = 1, Local = 2 };
    virtual void UpdateFriends(const wire::GetFacebookLeaderboardResponseMessage&) {}
    virtual void UpdatePlayers(const wire::GetPlayersLeaderboardResponseMessage&, Type) {}
    virtual void UpdateTeams(const wire::GetTeamLeaderboardResponseMessage&, Type) {}
    /// The player's country in its own language.
    virtual void UpdateLocalizedCountry(const std::string&) {}
};

}  // namespace game
