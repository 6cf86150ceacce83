#pragma once
#include <cstdint>
#include <utility>
#include <vector>

namespace engine {

/// The one source of chance. The same seed gives the same numbers on every machine.
class Random {
public:
    static void Seed(uint64_t seed);
    /// A whole number from `low` up to, but not including, `high`; `low` when the range is empty.
    static int Range(int low, int high);
    static float Range(float low, float high);
    /// From 0 to below 1.
    static double Value();
    /// The same for what isn't part of the game, such as its connections: nobody's play changes by it.
    static double Aside();

    template <class T>
    static void Shuffle(std::vector<T>& list)
    {
        for (int i = int(list.size()) - 1; i > 0; --i)
            std::swap(list[i], list[Range(0, i + 1)]);
    }
};

}  // namespace engine
