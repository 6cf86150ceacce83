#pragma once

namespace game {

/// The social network, and all that the player has of it: friends, their faces and scores, invitations.
void RegisterNetwork();

}  // namespace game
