#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// One attempt at a level. Whoever looks after its board lives on the same object, and the routines and sequences that
/// act on the board belong to it: when the player tries anew, all of it ends before a piece is used again.
class Attempt : public Component {
public:
    void Created() override;
};

}  // namespace game
