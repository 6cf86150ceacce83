#pragma once
#include "game/social/SocialHelper.h"

namespace game {

/// The player leaves his team.
struct LeaveTeamAction {
    /// `asks` is called each time before the server is asked. He may be out from then on.
    static RoutineFor<bool> Run(Ref<SocialHelper> social, SocialHelper::Wish wish, std::function<void()> asks = {});
    /// He is in none any more. `user` is what the server knows of him now.
    static void LeaveUser(SocialHelper& social, const SocialUser& user, bool isKicked);
};

}  // namespace game
