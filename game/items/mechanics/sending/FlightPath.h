#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// A bent way through the air, flown in short straight steps that each have their time.
class FlightPath {
public:
    /// Bent towards the point in the middle. All in the plane of the board.
    static FlightPath Curve(Vec3 from, Vec3 middle, Vec3 to, int steps);
    /// Leaves towards the first point in the middle and arrives from the second.
    static FlightPath Curve(Vec3 from, Vec3 leave, Vec3 arrive, Vec3 to, int steps);

    /// Units a second. `evened` from 0 to 1: how far all steps come to last equally long.
    FlightPath& WithSpeed(float speed, float evened = 0);
    /// All steps last equally long.
    FlightPath& WithDuration(float seconds);

    float Duration() const { return ends.empty() ? 0 : ends.back(); }
    Vec3 At(float seconds) const;
    /// The object's flight, from the path's own start.
    Tween Fly(Object& object) const;

private:
    static constexpr Vec3 Flat(Vec3 place) { return {place.x, place.y}; }

    std::vector<Vec3> points;
    std::vector<float> ends;  // of the step to each point, the first one's is 0
};

}  // namespace game
