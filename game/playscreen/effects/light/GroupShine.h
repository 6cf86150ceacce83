#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

class Cell;
class MatchGroup;

/// When the player has thought for a while, the best that could be tapped glints now and then. A look only: no rule and
/// no other hint knows of it.
class GroupShine : public Component {
public:
    static constexpr double Patience = 6, Pause = 3.5;  // seconds before the first glint, and between two

    void Update() override;

private:
    static bool MayTap();
    void Shine();

    double nextShine = 0;
};

}  // namespace game
