#pragma once
#include <string>
#include <vector>

#include "game/backend/calls/Command.h"

namespace game {

// The leaderboards. True when the new ones are stored.

/// Players and teams, of the world and of the player's country.
class GetAllLeaderboardsCommand : public CommandFor<NoBody, wire::GetAllLeaderboardsResponseMessage> {
public:
    GetAllLeaderboardsCommand() : CommandFor(wire::GET_ALL_LEADERBOARDS_MSG) {}
    void CallBack() override;

private:
    bool Succeeded(const wire::GetAllLeaderboardsResponseMessage& answer) override;
    wire::GetAllLeaderboardsResponseMessage boards;
};

/// The friends with these ids of the social network.
class GetFacebookLeaderboardCommand
    : public CommandFor<wire::GetFacebookLeaderboardMessage, wire::GetFacebookLeaderboardResponseMessage> {
public:
    explicit GetFacebookLeaderboardCommand(std::vector<std::string> ids)
        : CommandFor(wire::GET_FACEBOOK_LEADERBOARD_MSG), ids(std::move(ids))
    {
    }

private:
    void Write(wire::GetFacebookLeaderboardMessage& message) override;
    bool Succeeded(const wire::GetFacebookLeaderboardResponseMessage& answer) override;
    std::vector<std::string> ids;
};

/// What friends have scored in a level. True when it is known now.
class GetFriendsScoresCommand
    : public CommandFor<wire::GetFriendsScoresMessage, wire::GetFriendsScoresResponseMessage> {
public:
    GetFriendsScoresCommand(int levelNo, std::vector<std::string> friends)
        : CommandFor(wire::GET_FRIENDS_SCORES_MSG), levelNo(levelNo), friends(std::move(friends))
    {
    }

private:
    void Write(wire::GetFriendsScoresMessage& message) override;
    bool Succeeded(const wire::GetFriendsScoresResponseMessage& answer) override;
    int levelNo;
    std::vector<std::string> friends;
};

}  // namespace game
