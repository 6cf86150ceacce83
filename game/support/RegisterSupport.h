#pragma once

namespace game {

/// The support: letters to it, and logs for it.
void RegisterSupport();

}  // namespace game
