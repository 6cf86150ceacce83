#pragma once
#include "game/social/connection/BaseModule.h"

namespace game {

/// Hears what is said and what happens in the team.
class SocialChatModule : public BaseModule {
public:
    SocialChatModule(SocketIo& socket, SocialSession& session);

private:
    void OnShowMessage(const ChatMessage& message);
};

}  // namespace game
