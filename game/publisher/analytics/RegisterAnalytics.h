#pragma once

namespace game {

/// Everything that folders below this one tell becomes an event.
void RegisterAnalytics();

}  // namespace game
