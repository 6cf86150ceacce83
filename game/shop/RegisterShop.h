#pragma once

namespace game {

/// Connects the catalogue, the store and what is sold with the rest. Once, before the game starts.
void RegisterShop();

}  // namespace game
