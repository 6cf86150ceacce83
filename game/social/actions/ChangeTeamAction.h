#pragma once
#include "game/social/actions/JoinTeamAction.h"

namespace game {

/// The player leaves his team for another one. On the way he is in none, and may not know it: the line breaks, or the
/// game is killed. So where he belongs is stored whenever he asks to be let go, and a login that finds him in no team
/// takes him there:
///
/// | stored   | because he                                      | the login takes him                 |
/// |----------|-------------------------------------------------|-------------------------------------|
/// | new, old | has asked to be let go                          | to the new one, or else the old one |
/// | old      | was refused by the new one, or would rather not | back                                |
/// | nothing  | has arrived, stayed, or chosen something else   | nowhere                             |
///
/// A login that finds him in a team ends it.
struct ChangeTeamAction {
    static RoutineFor<bool> Run(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin);
    /// He would rather stay where he was, after a try that has failed.
    static void TurnBack();

    static bool IsOnTheWay();
    /// He is in no team: to the one where he belongs.
    static RoutineFor<bool> GoOn(Ref<SocialHelper> social, JoinOrigin origin);
    /// He is in this team now.
    static void Arrive(std::int64_t teamId);
    static void Forget();
};

}  // namespace game
