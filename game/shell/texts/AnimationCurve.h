#pragma once
#include <vector>

namespace game {

/// A smooth curve through keys; level before the first and after the last one.
class AnimationCurve {
public:
    struct Key {
        float time, value;
        /// On both sides of the key.
        float slope = 0;
    };

    AnimationCurve() = default;
    /// In the order of their times.
    AnimationCurve(std::vector<Key> keys) : keys(std::move(keys)) {}

    float Evaluate(float time) const;

    std::vector<Key> keys;
};

}  // namespace game
