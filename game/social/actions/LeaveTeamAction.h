#pragma once
#include "game/social/SocialHelper.h"

namespace game {

/// The player leaves his team.
struct LeaveTeamAction {
    static RoutineFor<bool> Run(Ref<SocialHelper> social, SocialHelper::Wish wish);
    /// He is in none any more. `user` is what the server knows of him now.
    static void LeaveUser(SocialHelper& social, const SocialUser& user, bool isKicked);
};

}  // namespace game
