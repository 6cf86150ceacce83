#pragma once
#include <string>
#include <vector>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

/// Somebody in the social network. Not everybody shows a name or a picture there.
struct FacebookFriend {
    std::string Name;
    /// The picture's address.
    std::string ImagePath;
    std::string Id;
};

/// The player's right to ask the network as himself.
struct NetworkAccess {
    /// A secret: for requests only.
    std::string Token;
    std::string PersonId;
};

enum class NetworkResult {
    Done,
    Failed,
    /// The player doesn't want to.
    Cancelled,
    /// The network no longer knows the access token.
    SignedOut
};

template <class T>
struct NetworkAnswer {
    NetworkResult Result = NetworkResult::Failed;
    T Value = {};
};

/// What the game needs of the social network, which is another company's. Every question is answered, on the main
/// thread and never inside the call, however long the player takes.
class SocialNetwork {
public:
    virtual ~SocialNetwork() = default;

    /// The network asks the player who he is, and whether the game may know him and his friends.
    virtual Question<NetworkAnswer<NetworkAccess>> SignIn() = 0;
    virtual void SignOut(const std::string& token) = 0;
    virtual Question<NetworkAnswer<FacebookFriend>> WhoAmI(const std::string& token) = 0;
    enum class FriendsWho { Play, CanBeInvited };
    virtual Question<NetworkAnswer<std::vector<FacebookFriend>>> Friends(const std::string& token, FriendsWho who) = 0;
    /// Sends them a request to play too: `MostInvited` people at a time.
    virtual Question<NetworkResult> Invite(const std::string& token, const std::vector<std::string>& people) = 0;
    static constexpr int MostInvited = 50;
    /// Where somebody's picture is who is known by his id only.
    virtual std::string PictureOf(const std::string& personId) const = 0;

    /// The one that is built in.
    static inline PerStart<SocialNetwork*> Current;
};

}  // namespace game
