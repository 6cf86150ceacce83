/*
 * Applies each team message from the server to the session before it goes to the chat. Joining,
 * leaving, coming online and helping change the member and online lists first, so a chat row that
 * looks up a member finds the new state. Messages of an unknown type and changes of manager end in
 * the switch and never reach the chat.
 */
#include "game/social/connection/SocialChatModule.h"

#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/connection/SocialCommands.h"
#include "game/social/connection/SocialTeamModule.h"

namespace game {

SocialChatModule::SocialChatModule(SocketIo& socket, SocialSession& session) : BaseModule(socket, session)
{
    On(SocialCommands::DoShowMessage, [this](const SocialJson& message) { OnShowMessage(ChatMessage(message)); });
}

void SocialChatModule::OnShowMessage(const ChatMessage& message)
{
    using enum ChatMessageType;
    switch (message.Type) {
        case Unknown:
            return LogManager::Warning(LogTags::SocialChatModule, "Unknown message type: {0}", NameOf(message.Type));
        case UserMessage:
        case HelpAsked:
            break;
        case JoinRoom:
        case Connected:
            // Both messages may name somebody already listed; the session's lists then gain no
            // second entry.
            session.AddUserToTeam(*message.EffectedSocialUser);
            session.AddOnlineUser(*message.EffectedSocialUser);
            break;
        case AcceptedToTeam:
            session.AddUserToTeam(*message.EffectedSocialUser);
            break;
        case Disconnected:
            session.RemoveOnlineUser(message.EffectedSocialUser->Id);
            break;
        case LeftRoom:
        case UserIsKicked:
            // Somebody who leaves must go from both lists, since neither call touches the other
            // list.
            session.RemoveUserFromTeam(message.EffectedSocialUser->Id);
            session.RemoveOnlineUser(message.EffectedSocialUser->Id);
            break;
        case HelpedToUser:
            // The life waits there.
            if (message.LifeRequest->FromId == UserIdHelper::Instance().UserId())
                session.TeamModule->RequestNextInboxItem();
            session.CountHelp(message.HelperId, *message.LifeRequest);
            break;
        case NewManagerAssignedToTeam:
            // Returns past Chat().Add, so the change shows in the team's data alone.
            return session.SetManager(message.HelperId);
    }
    Owner().Chat().Add(message);
}

}  // namespace game
