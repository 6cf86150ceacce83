#pragma once

namespace game {

/// The leaderboards: their page on the map, and what changes the player's own rows.
void RegisterBoards();

}  // namespace game
