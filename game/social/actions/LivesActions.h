#pragma once
#include "game/social/connection/SocialSession.h"

namespace game {

/// Team mates ask each other for lives. Those that the player gets wait at the server until the game has fetched them.
struct LivesActions {
    static RoutineFor<bool> Ask(Ref<SocialHelper> social);
    static RoutineFor<bool> Help(Ref<SocialHelper> social, std::int64_t userId);

    /// The player has given a life: he gets his coins.
    static void PayHelp(const LifeRequest& helped);
    /// Fetches the next one, as long as there are new ones.
    static void TakeInboxItem(SocialHelper& social, const InboxMessage& item);
};

}  // namespace game
