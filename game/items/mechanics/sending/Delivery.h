#pragma once
#include <functional>

#include "game/board/level/Attempt.h"

namespace game {

/// Base of pooled pieces that carry something to the board: what they bring always arrives. When a flight is cut short,
/// by whatever takes the piece back, it is delivered at once; only a new attempt at the level forgets it.
class Delivery : public Component {
public:
    /// From now on. `deliver` runs exactly once.
    void Carry(Attempt& attempt, std::function<void()> deliver);
    /// It has landed.
    void Deliver();
    void Disabled() override { Deliver(); }

private:
    std::function<void()> deliver;
    Ref<Attempt> attempt;
    unsigned activity = 0;  // of the attempt when it took off
};

}  // namespace game
