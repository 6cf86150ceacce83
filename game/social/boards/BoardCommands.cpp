/*
 * Fills requests for leaderboards and friends' scores and passes the answers on to the stores that
 * keep them. The commands for friends store their answer right in Succeeded. The one for all
 * boards keeps its answer there, and CallBack then hands it to a routine that stores it over
 * several frames and reports completion at the end.
 */
#include "game/social/boards/BoardCommands.h"

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/social/boards/FacebookLeaderboardDAO.h"
#include "game/social/boards/LeaderboardPageController.h"
#include "game/social/boards/PlayersLeaderboardDAO.h"
#include "game/social/boards/TeamLeaderboardDAO.h"
#include "game/social/friends/FacebookFriendsHelper.h"

namespace game {

namespace {

/// One board a frame: together they would be felt.
Routine Store(wire::GetAllLeaderboardsResponseMessage boards, std::function<void(const bool&)> done)
{
    TeamLeaderboardDAO& teams = TeamLeaderboardDAO::Instance();
    PlayersLeaderboardDAO& players = PlayersLeaderboardDAO::Instance();
    LeaderboardPageController::UpdateLocalizedCountry(boards.nativename());
    // A board that the answer lacks is skipped, and its stored rows stay as they were.
    if (boards.has_globalteamleaderboard()) teams.UpdateFromBackend(boards.globalteamleaderboard(), BoardType::Global);
    co_await NextFrame{};
    if (boards.has_localteamleaderboard()) teams.UpdateFromBackend(boards.localteamleaderboard(), BoardType::Local);
    co_await NextFrame{};
    if (boards.has_globalplayerleaderboard())
        players.UpdateFromBackend(boards.globalplayerleaderboard(), BoardType::Global);
    co_await NextFrame{};
    if (boards.has_localplayerleaderboard())
        players.UpdateFromBackend(boards.localplayerleaderboard(), BoardType::Local);
    // Called after the last board, so that whoever waits can read all of them from the stores.
    if (done) done(true);
}

}  // namespace

bool GetAllLeaderboardsCommand::Succeeded(const wire::GetAllLeaderboardsResponseMessage& answer)
{
    // Copied, because storing goes on after this call has returned.
    boards = answer;
    return true;
}

void GetAllLeaderboardsCommand::CallBack()
{
    if (!result) return CommandFor::CallBack();
    // The routine owns the boards and the callback from here on and doesn't need the command.
    // Emptying onComplete keeps the command from reporting success before the boards are stored.
    RoutineRunner::Instance().Start(Store(std::move(boards), std::exchange(onComplete, nullptr)), nullptr);
}

void GetFacebookLeaderboardCommand::Write(wire::GetFacebookLeaderboardMessage& message)
{
    message.mutable_facebookidlist()->Add(ids.begin(), ids.end());
}

bool GetFacebookLeaderboardCommand::Succeeded(const wire::GetFacebookLeaderboardResponseMessage& answer)
{
    FacebookLeaderboardDAO::Instance().UpdateFromBackend(answer);
    return true;
}

void GetFriendsScoresCommand::Write(wire::GetFriendsScoresMessage& message)
{
    message.set_levelno(levelNo);
    message.mutable_friends()->Add(friends.begin(), friends.end());
}

bool GetFriendsScoresCommand::Succeeded(const wire::GetFriendsScoresResponseMessage& answer)
{
    // The scores are filed under the level that was asked for, not under one read from the answer.
    FacebookFriendsHelper::Instance().AddScores(levelNo, {answer.scores().begin(), answer.scores().end()});
    return true;
}

}  // namespace game
