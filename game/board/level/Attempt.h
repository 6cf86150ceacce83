#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Stands for one attempt at a level: it is the owner of the routines and sequences that act on the board, and ends
/// with them, before a piece is used again, when the player tries anew.
class Attempt : public Component {};

}  // namespace game
