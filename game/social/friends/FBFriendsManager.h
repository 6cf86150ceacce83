#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/core/Service.h"
#include "game/core/outward/PlayerListener.h"
#include "game/social/network/SocialNetwork.h"

namespace game {

/// The player's friends in the social network, asked for once in a run.
class FBFriendsManager : public Service<FBFriendsManager> {
public:
    using Friends = std::vector<FacebookFriend>;

    /// Those who play too. Nothing: the player isn't signed in, or the network doesn't answer.
    Question<std::optional<Friends>> GetOrRequestGameFriendList();
    /// Those who don't, by their names.
    Question<std::optional<Friends>> GetOrRequestInvitableFriendList();
    /// Of the player himself, when he is signed in.
    Routine FetchOwnName();

    /// Null for who isn't among them.
    const FacebookFriend* Find(const std::string& id) const;
    /// "Alexandri.": fits below a picture. Empty for who shows no name, or isn't known.
    std::string GetShortNameWithFacebookId(const std::string& id) const;
    /// "John S."
    static std::string FormatFacebookName(const std::string& name);

    /// The player is nobody's friend any more: the board of friends is empty as well.
    void Reset();

private:
    using Who = SocialNetwork::FriendsWho;
    Question<std::optional<Friends>> Get(Who who);
    Routine Request(Who who, std::function<void(std::optional<Friends>)> answer);

    std::map<Who, Friends> known;
};

}  // namespace game
