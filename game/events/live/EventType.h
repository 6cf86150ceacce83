#pragma once

namespace game {

/// The live events, with their numbers at the server and in what is stored.
enum class EventType {
    CrownRush = 1,
    TeamChest = 3,
    StarTournament = 4,
    TeamTournament = 6,
};

}  // namespace game
