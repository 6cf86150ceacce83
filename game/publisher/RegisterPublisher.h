#pragma once

namespace game {

/// Adverts, and what the publisher's partners hear of the player.
void RegisterPublisher();

}  // namespace game
