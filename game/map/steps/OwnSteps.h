#pragma once

namespace game {

/// Puts the steps of the map itself into the flows.
void RegisterMapSteps();

}  // namespace game
