#pragma once
#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

class BaseButton;

/// Marks a button that costs something, or ends a level or a team: it wakes when the player can have seen it, a moment
/// after it stands in its place, however he taps meanwhile. The back key waits for a dialog's close button in the same
/// way.
class Weighty : public Component {
public:
    static constexpr double Moment = 0.8;  // seconds

    static void Mark(BaseButton& button);
    /// Other buttons always are.
    static bool IsAwake(const BaseButton& button);

    void Enabled() override { Settle(); }
    void Update() override;

private:
    void Settle();

    Vec2 place;
    double since = 0;
};

}  // namespace game
