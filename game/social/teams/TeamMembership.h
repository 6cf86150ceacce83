#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// The player himself joins or leaves a team, and the server is told. Everybody else hears of it from
/// `PlayerLink::teamChanged`.
struct TeamMembership {
    /// A team tournament runs, and the player's team takes part in it. Set by the tournament.
    static inline Slot<bool()> IsTournamentRunning = [] { return false; }, IsInTournament = [] { return false; };
    /// He leaves his team, or is sent away before his eyes. It is still his.
    static inline PerStart<engine::Signal<>> Leaving;
    /// The map turns to the page where teams are found, and the player's own is.
    static void ShowTeams();

    static void Join(std::int64_t teamId, const std::string& name, int members);
    static void Leave();
};

}  // namespace game
