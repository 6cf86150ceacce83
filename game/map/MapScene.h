#pragma once

namespace game {

/// Makes the map known to the rest of the game: its scene and its dialogs. Once, before the game starts.
void RegisterMap();

}  // namespace game
