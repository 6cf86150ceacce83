#pragma once
#include <vector>

#include "engine/core/Vector.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Jitters an object for a while and puts it back where it rested.
class ShakeAnimation : public Component {
public:
    enum class Direction { XY, X, Y };

    /// Moves it within [rest - min, rest + max] on the axes. One that shakes already goes on from its rest place.
    static ShakeAnimation& Shake(Object& object, float duration, float min, float max,
                                 Direction direction = Direction::XY);
    /// Every panel of the level that shakes with the board.
    static std::vector<Kept<ShakeAnimation>> ShakeScreen(float duration, float min, float max,
                                                         Direction direction = Direction::XY);

    /// Readable after it has gone, through a `Kept`.
    bool IsShakedCompleted = false;

    void Disabled() override;

private:
    Routine Jitter(int number);

    Vec3 rest;
    double finishTime = 0;
    float min = 0, max = 0;
    Direction direction = Direction::XY;
    int number = 0;  // of the latest shake
};

}  // namespace game
