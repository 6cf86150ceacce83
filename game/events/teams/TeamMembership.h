#pragma once
#include <cstdint>
#include <string>

namespace game {

/// What follows elsewhere when the player joins or leaves a team: the server and the events of teams learn of it.
struct TeamMembership {
    /// There are teams to join. Until then the events of teams are only for those who are in one.
    static inline bool IsOffered = false;
    static bool CanTakePart();

    static void Join(std::int64_t teamId, const std::string& name, int members);
    static void Leave();
};

}  // namespace game
