#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

class Cell;

/// Leads the player's taps on the board, as a tutorial does.
class TapGuide : public Component {
public:
    virtual bool CanClick(const Cell*) const { return true; }
    /// The allowed tap was made: on to the next step.
    virtual void Next(const Cell*) {}
};

}  // namespace game
