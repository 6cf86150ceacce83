#pragma once

namespace game {

/// The settings' rows for the team's chat and the player's nickname.
void RegisterSocialSettings();

}  // namespace game
