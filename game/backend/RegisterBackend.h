#pragma once

namespace game {

/// Connects what asks for the server. Once, before the game starts.
void RegisterBackend();

}  // namespace game
