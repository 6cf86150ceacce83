/*
 * Answers for a social network from fields that a test fills in. Every request returns a question
 * that is already answered, so nothing has to be awaited here. An expired token outweighs the
 * result that was set, until SignIn renews it.
 */
#pragma once
#include "game/social/network/SocialNetwork.h"

namespace tests {

/// A social network that says what the test wants, at once or never.
struct PlayedFriends : game::SocialNetwork {
    using enum game::NetworkResult;
    game::NetworkResult result = Done;
    /// The player's token is no good any more, until he signs in again.
    bool isExpired = false;
    // Friends are those who play the game; strangers are returned for any other value of
    // FriendsWho.
    std::vector<game::FacebookFriend> friends, strangers;
    std::vector<std::vector<std::string>> invited;
    std::vector<std::string> signedOut;
    std::string pictures;

    template <class T>
    game::Question<game::NetworkAnswer<T>> Say(T value) const
    {
        game::Question<game::NetworkAnswer<T>> question;
        // The value goes along with a failure too, so the result must be looked at first.
        question.Answerer()({isExpired ? SignedOut : result, std::move(value)});
        return question;
    }
    game::Question<game::NetworkAnswer<game::NetworkAccess>> SignIn() override
    {
        // This comes before Say, or signing in would itself be answered with SignedOut.
        isExpired = false;
        return Say(game::NetworkAccess{"key", "me"});
    }
    void SignOut(const std::string& token) override { signedOut.push_back(token); }
    game::Question<game::NetworkAnswer<game::FacebookFriend>> WhoAmI(const std::string&) override
    {
        return Say(game::FacebookFriend{.Name = "Mira Muster", .Id = "me"});
    }
    game::Question<game::NetworkAnswer<std::vector<game::FacebookFriend>>> Friends(const std::string&,
                                                                                   FriendsWho who) override
    {
        return Say(who == FriendsWho::Play ? friends : strangers);
    }
    game::Question<game::NetworkResult> Invite(const std::string&, const std::vector<std::string>& people) override
    {
        // An invitation is noted even if result is a failure; only an expired token prevents it.
        if (!isExpired) invited.push_back(people);
        game::Question<game::NetworkResult> question;
        question.Answerer()(isExpired ? SignedOut : result);
        return question;
    }
    std::string PictureOf(const std::string& personId) const override { return pictures + personId; }
};

}  // namespace tests
