/*
 * Sends the answers about leaderboards, teams and friends' scores on to the stores that the game
 * reads from. The answers with a single board, and the friends' scores, are stored right away in
 * `Succeeded`. The answer with all boards is only kept there, and `CallBack` hands it to a routine
 * that stores one board a frame and reports the end itself. Team info isn't stored but corrected
 * and returned as the command's result.
 */
#include "game/backend/social/BoardCommands.h"

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/backend/features/ISocial.h"
#include "game/core/clock/MorvexDateTime.h"

namespace game {

namespace {

/// One board a frame: together they would be felt.
Routine Store(wire::GetAllLeaderboardsResponseMessage boards, std::function<void(const bool&)> done)
{
    ILeaderboards& stored = ILeaderboards::Get();
    stored.UpdateLocalizedCountry(boards.nativename());
    if (boards.has_globalteamleaderboard()) stored.UpdateTeams(boards.globalteamleaderboard(), ILeaderboards::Global);
    co_await NextFrame{};
    if (boards.has_localteamleaderboard()) stored.UpdateTeams(boards.localteamleaderboard(), ILeaderboards::Local);
    co_await NextFrame{};
    if (boards.has_globalplayerleaderboard())
        stored.UpdatePlayers(boards.globalplayerleaderboard(), ILeaderboards::Global);
    co_await NextFrame{};
    if (boards.has_localplayerleaderboard())
        stored.UpdatePlayers(boards.localplayerleaderboard(), ILeaderboards::Local);
    // Told only after the last board, so the listener finds everything stored that the answer had.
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
    // A failed call has nothing to store and ends the usual way. Otherwise the routine takes over
    // both the boards and the listener; its parameters are values, so it doesn't need this command
    // while it runs.
    if (!result) return CommandFor::CallBack();
    RoutineRunner::Instance().Start(Store(std::move(boards), std::exchange(onComplete, nullptr)), nullptr);
}

void GetFacebookLeaderboardCommand::Write(wire::GetFacebookLeaderboardMessage& message)
{
    message.mutable_facebookidlist()->Add(ids.begin(), ids.end());
}

bool GetFacebookLeaderboardCommand::Succeeded(const wire::GetFacebookLeaderboardResponseMessage& answer)
{
    ILeaderboards::Get().UpdateFriends(answer);
    return true;
}

bool GetPlayersLeaderboardCommand::Succeeded(const wire::GetPlayersLeaderboardResponseMessage& answer)
{
    ILeaderboards::Get().UpdatePlayers(answer, ILeaderboards::Global);
    return true;
}

bool GetTeamLeaderboardCommand::Succeeded(const wire::GetTeamLeaderboardResponseMessage& answer)
{
    ILeaderboards::Get().UpdateTeams(answer, ILeaderboards::Global);
    return true;
}

std::optional<wire::GetTeamInfoResponseMessage> GetTeamInfoCommand::Succeeded(
    const wire::GetTeamInfoResponseMessage& answer)
{
    wire::GetTeamInfoResponseMessage team = answer;
    const int week = MorvexDateTime::GetServerWeek();
    // Help counts belong to one week. In week 12 a member whose `helpweek` is 11 is shown with 0,
    // one with 12 keeps the count. When the week is 0 or less, the counts stay as they came.
    for (wire::TeamMemberInfo& member : *team.mutable_teammembers())
        if (week > 0 && member.helpweek() < week) member.set_helpcount(0);
    return team;
}

void GetFriendsScoresCommand::Write(wire::GetFriendsScoresMessage& message)
{
    message.set_levelno(levelNo);
    message.mutable_friends()->Add(friends.begin(), friends.end());
}

bool GetFriendsScoresCommand::Succeeded(const wire::GetFriendsScoresResponseMessage& answer)
{
    // The level is the one that was asked for, not one read from the answer.
    ISocial::Get().AddFriendScores(levelNo, {answer.scores().begin(), answer.scores().end()});
    return true;
}

}  // namespace game
