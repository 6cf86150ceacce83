#pragma once
#include <string>

#include "game/social/connection/SocialSession.h"

namespace game {

/// What a player says of the team that he makes.
struct NewTeam {
    std::string Name, Description;
    /// As `Badges` knows it.
    std::string Badge;
    int Level = 0;
    bool IsClosed = false;
};

/// The player makes a team of his own, and joins it.
struct CreateTeamAction {
    static RoutineFor<bool> Run(Ref<SocialHelper> social, NewTeam team);
    /// It exists: he pays for it.
    static void Apply(SocialSession& session, std::int64_t teamId);
    /// The player is in this team. If he has made it and never heard of it, he pays now.
    static void Found(const Team& team);
};

}  // namespace game
