/*
 * Evaluates a cubic Hermite curve piece by piece between keys sorted by time, and derives a key's
 * slope from its neighbours.
 */
#include "game/shell/texts/AnimationCurve.h"

#include <algorithm>

namespace game {

float AnimationCurve::Evaluate(float time) const
{
    if (keys.empty()) return 0;
    // Finds the first key later than the time, so the two keys used below differ in time even when
    // others share one, and the length is above 0.
    auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const Key &a = next[-1], &b = *next;
    float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    // Slopes are per unit of time and t runs from 0 to 1, hence the factor length. Between (0, 0)
    // and (0.25, 2) with level slopes, time 0.125 gives t = 0.5 and the value 1.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.slope + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * length * b.slope;
}

void AnimationCurve::SmoothTangents(int key)
{
    auto slope = [&](int from, int to) {
        const Key &a = keys.at(std::size_t(from)), &b = keys.at(std::size_t(to));
        return (b.value - a.value) / (b.time - a.time);
    };
    int last = int(keys.size()) - 1;
    if (last < 1) return;
    // At either end both slopes come from the one segment there; in between they are averaged.
    float before = slope(std::max(key - 1, 0), std::max(key, 1));
    float after = slope(std::min(key, last - 1), std::min(key + 1, last));
    keys.at(std::size_t(key)).slope = (before + after) / 2;
}

}  // namespace game
