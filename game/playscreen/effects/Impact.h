#pragma once
#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

class Cell;

/// What the board and the screen do when something goes off: the pieces around are pushed away and spring back, and
/// the view trembles. For the eye only.
struct Impact {
    /// `reach` in cells from the middle of the blast; `tremble` in units.
    static void Play(Vec3 center, float reach, float tremble);
    /// Something rushes along the row, or column, of `start` to both its ends: the pieces beside its way lean aside as
    /// it passes.
    static void Sweep(Vec3 start, bool isColumn, float tremble);
    /// A piece has come down into that cell, so many units a second fast: there is a little dust below the lowest of
    /// those that fell together.
    static void Land(const Cell& cell, float speed);
};

/// Shakes the view of the camera that it is on, strongest at first.
class Tremble : public Component {
public:
    void Add(float strength);
    void LateUpdate() override;

private:
    float strength = 0;
    Vec3 offset;
};

}  // namespace game
