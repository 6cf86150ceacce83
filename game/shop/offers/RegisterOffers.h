#pragma once

namespace game {

/// Puts the shop on its page of the map, and behind everything that the player lacks coins for. Once, before the game
/// starts.
void RegisterOffers();

}  // namespace game
