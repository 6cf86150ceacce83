#include "game/social/boards/BoardCommands.h"

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/social/boards/Leaderboards.h"

namespace game {

namespace {

/// One board a frame: together they would be felt.
Routine Store(wire::GetAllLeaderboardsResponseMessage boards, std::function<void(const bool&)> done)
{
    Leaderboards& stored = Leaderboards::Get();
    stored.UpdateLocalizedCountry(boards.nativename());
    if (boards.has_globalteamleaderboard()) stored.UpdateTeams(boards.globalteamleaderboard(), Leaderboards::Global);
    co_await NextFrame{};
    if (boards.has_localteamleaderboard()) stored.UpdateTeams(boards.localteamleaderboard(), Leaderboards::Local);
    co_await NextFrame{};
    if (boards.has_globalplayerleaderboard())
        stored.UpdatePlayers(boards.globalplayerleaderboard(), Leaderboards::Global);
    co_await NextFrame{};
    if (boards.has_localplayerleaderboard()) stored.UpdatePlayers(boards.localplayerleaderboard(), Leaderboards::Local);
    if (done) done(true);
}

}  // namespace

bool GetAllLeaderboardsCommand::Succeeded(const wire::GetAllLeaderboardsResponseMessage& answer)
{
    boards = answer;
    return true;
}

void GetAllLeaderboardsCommand::CallBack()
{
    if (!result) return CommandFor::CallBack();
    RoutineRunner::Instance().Start(Store(std::move(boards), std::exchange(onComplete, nullptr)), nullptr);
}

void GetFacebookLeaderboardCommand::Write(wire::GetFacebookLeaderboardMessage& message)
{
    message.mutable_facebookidlist()->Add(ids.begin(), ids.end());
}

bool GetFacebookLeaderboardCommand::Succeeded(const wire::GetFacebookLeaderboardResponseMessage& answer)
{
    Leaderboards::Get().UpdateFriends(answer);
    return true;
}

bool GetPlayersLeaderboardCommand::Succeeded(const wire::GetPlayersLeaderboardResponseMessage& answer)
{
    Leaderboards::Get().UpdatePlayers(answer, Leaderboards::Global);
    return true;
}

bool GetTeamLeaderboardCommand::Succeeded(const wire::GetTeamLeaderboardResponseMessage& answer)
{
    Leaderboards::Get().UpdateTeams(answer, Leaderboards::Global);
    return true;
}

void GetFriendsScoresCommand::Write(wire::GetFriendsScoresMessage& message)
{
    message.set_levelno(levelNo);
    message.mutable_friends()->Add(friends.begin(), friends.end());
}

bool GetFriendsScoresCommand::Succeeded(const wire::GetFriendsScoresResponseMessage& answer)
{
    Leaderboards::Get().AddFriendScores(levelNo, {answer.scores().begin(), answer.scores().end()});
    return true;
}

}  // namespace game
