/*
 * Samples a bent curve into points, gives each point the time at which it is reached, and finds
 * the place at any moment by interpolating between two of them. A path from Curve has no times
 * yet, so WithSpeed or WithDuration has to follow before At or Fly.
 */
#include "game/items/mechanics/sending/FlightPath.h"

#include <algorithm>

namespace game {

FlightPath FlightPath::Curve(Vec3 from, Vec3 middle, Vec3 to, int steps)
{
    FlightPath path;
    // Both ends are included, which makes steps + 1 points; steps has to be above zero for the
    // division.
    for (int i = 0; i <= steps; ++i) {
        float t = float(i) / float(steps);
        path.points.push_back(Flat(Lerp(Lerp(from, middle, t), Lerp(middle, to, t), t)));
    }
    return path;
}

FlightPath FlightPath::Curve(Vec3 from, Vec3 leave, Vec3 arrive, Vec3 to, int steps)
{
    FlightPath path;
    for (int i = 0; i <= steps; ++i) {
        float t = float(i) / float(steps);
        Vec3 a = Lerp(from, leave, t), b = Lerp(leave, arrive, t), c = Lerp(arrive, to, t);
        path.points.push_back(Flat(Lerp(Lerp(a, b, t), Lerp(b, c, t), t)));
    }
    return path;
}

FlightPath& FlightPath::WithSpeed(float speed, float evened)
{
    float length = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        length += (points[i] - points[i - 1]).Length();
    float mean = length / speed / float(points.size() - 1);
    ends.assign(1, 0);
    for (std::size_t i = 1; i < points.size(); ++i) {
        float seconds = (points[i] - points[i - 1]).Length() / speed;
        // Evening shifts time between the steps and keeps the total: steps of 1 s and 3 s have a
        // mean of 2 s, so with `evened` at 0.5 they last 1.5 s and 2.5 s.
        ends.push_back(ends.back() + seconds + (mean - seconds) * evened);
    }
    return *this;
}

FlightPath& FlightPath::WithDuration(float seconds)
{
    ends.clear();
    for (std::size_t i = 0; i < points.size(); ++i)
        ends.push_back(seconds * float(i) / float(points.size() - 1));
    return *this;
}

Vec3 FlightPath::At(float seconds) const
{
    // Finds the first point that is not yet passed. With ends of 0, 1 and 3, a time of 2 gives
    // step 2, halfway between points 1 and 2; times outside the range stay at the first or last
    // point.
    auto end = std::ranges::lower_bound(ends, seconds);
    if (end == ends.begin()) return points.front();
    if (end == ends.end()) return points.back();
    std::size_t step = std::size_t(end - ends.begin());
    return Lerp(points[step - 1], points[step], (seconds - ends[step - 1]) / (ends[step] - ends[step - 1]));
}

Tween FlightPath::Fly(Object& object) const
{
    // The tween keeps its own copy of the path, so the FlightPath may be a temporary. Its number
    // is the elapsed time itself, and another ease than the linear one would distort the times of
    // the steps.
    return Tween::Number(
               0, Duration(), Duration(),
               [path = *this, object = Ref<Object>(object)](float seconds) { object->SetPosition(path.At(seconds)); },
               &object)
        .SetEase(Ease::Linear);
}

}  // namespace game
