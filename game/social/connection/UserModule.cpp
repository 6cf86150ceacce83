/*
 * Logs the player in and decides from the result where he stands: without a connection, on the way
 * back into his team, or in no team. The server asks with DoAuthenticate, Authenticate replies,
 * and OnDoAuthenticateResult takes the verdict. That result and the answer to RequestCreateUser
 * both fill session.CurrentSocialUser, which RequestUpdateMaxLevel then relies on. A login also
 * uses session.TeamModule, so that module must exist before the result arrives.
 */
#include "game/social/connection/UserModule.h"

#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/social/SocialHelper.h"
#include "game/social/actions/ChangeTeamAction.h"
#include "game/social/connection/SocialCommands.h"
#include "game/social/connection/SocialTeamModule.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

UserModule::UserModule(SocketIo& socket, SocialSession& session) : BaseModule(socket, session)
{
    On(SocialCommands::DoAuthenticate, [this](auto&) { Authenticate(); });
    // Listens on the socket itself because the verdict and the user come as two arguments. Without
    // the second one the user is null, which means no nickname yet.
    socket.On(SocialCommands::DoAuthenticateResult, [this](const SocketIo::Arguments& result) {
        if (result.empty()) return;
        OnDoAuthenticateResult(result[0] == true, result.size() > 1 ? result[1] : SocialJson());
    });
    OnReply(SocialCommands::ResponseCreateUser, [this](const SocialJson& user) {
        this->session.CurrentSocialUser.emplace(user);
        // Takes the nickname from the server's answer and not the one that was asked for.
        UserIdHelper::Instance().UpdateNickName(this->session.CurrentSocialUser->Nick);
        SocialHelper::TutorialEnded(true);
    });
    // Nothing is repeated here; the next login of a player with a nickname compares the levels
    // again.
    OnReply(SocialCommands::ResponseUpdateMaxLevel, {}, [](const SocialError& error) {
        LogManager::Debug(LogTags::UserModule, "Max level social update failed. Error:{0}", error.ToString());
    });
    On(SocialCommands::Throttled, [this](auto&) {
        LogManager::Error(LogTags::UserModule, "Too much commands send!");
        // Gives up all that is still open, in the requests as well as in the chat, instead of
        // waiting for answers.
        this->session.Requests.GiveUp();
        Owner().Chat().GiveBackUnheard();
    });
}

void UserModule::Authenticate()
{
    UserIdHelper& user = UserIdHelper::Instance();
    LogManager::Debug(LogTags::UserModule, "Logging in as {0} with version {1}", user.UserId(), Constants::Version);
    socket.Emit(
        SocialCommands::ReplyAuthenticate,
        {{{"userId", std::to_string(user.UserId())}, {"token", user.Token()}, {"version", Constants::Version}}});
}

void UserModule::OnDoAuthenticateResult(bool isKnown, const SocialJson& user)
{
    LogManager::Debug(LogTags::UserModule, "OnDoAuthenticateResult Result:{0}", isKnown);
    SocialHelper& owner = Owner();
    session.IsAuthenticated = isKnown;
    // Ends here, so the saved team stays as it was.
    if (!isKnown) return owner.SwitchState(SocialState::NoConnection);
    if (user.is_object()) {
        // Has to come before RequestUpdateMaxLevel, which compares with the level in this user.
        session.CurrentSocialUser.emplace(user);
        UserIdHelper::Instance().UpdateNickName(session.CurrentSocialUser->Nick);
        RequestUpdateMaxLevel();
        session.TeamModule->RequestNextInboxItem();
        // The routine takes over from here. Going on below would wipe the saved team of a player
        // who still has one.
        if (std::int64_t team = session.CurrentSocialUser->TeamId; team > 0) {
            owner.StartRoutine(JoinTeamAction::Return(owner, team));
            return;
        }
    }
    // Reached without a user or with a team id of 0 or below: the server knows of no team,
    // whatever is still saved here.
    if (UserIdHelper::Instance().TeamId() != 0 && ChangeTeamAction::IsOnTheWay())
        TeamMembership::Leave();  // he never heard that he was out
    else
        UserIdHelper::Instance().UpdateUserTeam(0, "", 0);  // he was kicked while he was away
    owner.Chat().ClearAll();
    owner.SwitchState(SocialState::NotJoinedToAnyTeam);
    // Comes last, when the old team is cleared away and the state says that the player is free to
    // join another.
    owner.GoOnChangingTeams();
}

Question<SocialReply> UserModule::RequestCreateUser(const std::string& nickname)
{
    return session.Ask(SocialCommands::RequestCreateUser, {{{"nick", nickname}, {"level", GetUserLevelForSocial()}}},
                       SocialCommands::ResponseCreateUser);
}

void UserModule::RequestUpdateMaxLevel()
{
    const int level = GetUserLevelForSocial();
    // Sends nothing without a nickname, and never a lower level: with 42 here, a server that has
    // 40 is told 42, one that has 42 or more hears nothing.
    if (session.CurrentSocialUser && session.CurrentSocialUser->MaxLevelReached < level)
        session.Tell(SocialCommands::RequestUpdateMaxLevel, {level});
}

int UserModule::GetUserLevelForSocial()
{
    // One past the highest level won: after winning 41 it is 42.
    return LevelHelper::Instance().GetHighestLevelUserWon() + 1;
}

}  // namespace game
