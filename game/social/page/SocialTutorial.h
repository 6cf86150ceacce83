#pragma once

namespace game {

/// After level 20 the map leads a player without a team to the teams: over the lives that team mates send.
void RegisterSocialTutorial();

}  // namespace game
