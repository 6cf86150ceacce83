#pragma once

namespace game {

/// The chests' icons, steps and dialogs, and whoever asks for them.
void RegisterChests();

}  // namespace game
