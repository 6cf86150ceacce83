#pragma once

namespace game {

/// The live events: their icons, dialogs and steps on the map, and what levels and the server have to do with them.
void RegisterEvents();

// Each of them.
void RegisterCrownRush();
void RegisterDailyBonus();
void RegisterStarTournament();
void RegisterTeamChest();
void RegisterTeamTournament();
void RegisterLeague();

}  // namespace game
