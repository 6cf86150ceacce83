#pragma once
#include "game/social/network/SocialNetwork.h"

namespace game {

/// The network that the development server plays. Nobody has to type who he is: the server remembers the device.
class PlayedNetwork : public SocialNetwork {
public:
    Question<NetworkAnswer<NetworkAccess>> SignIn() override;
    void SignOut(const std::string& token) override;
    Question<NetworkAnswer<FacebookFriend>> WhoAmI(const std::string& token) override;
    Question<NetworkAnswer<std::vector<FacebookFriend>>> Friends(const std::string& token, FriendsWho who) override;
    Question<NetworkResult> Invite(const std::string& token, const std::vector<std::string>& people) override;
    std::string PictureOf(const std::string& personId) const override;
};

}  // namespace game
