#pragma once

#include <array>
#include <cstddef>
#include <vector>

namespace sounds {

constexpr int SampleRate = 44100;

/// Samples of both sides, from -1 to 1.
struct Sound {
    std::array<std::vector<float>, 2> Sides;

    std::size_t Length() const { return Sides[0].size(); }
    void Resize(std::size_t length)
    {
        for (auto& side : Sides)
            side.resize(length);
    }
};

}  // namespace sounds
