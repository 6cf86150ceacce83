/*
 * Derives each delay from the seed, the kind and the number alone, so the order of the calls
 * changes none.
 */
#include "engine/core/Lateness.h"

#include <algorithm>
#include <array>
#include <random>

namespace engine {

void Lateness::Start(double most, std::uint64_t chance)
{
    longest = most;
    seed = chance;
}

double Lateness::Seconds(Of what, long number)
{
    if (!IsOn()) return 0;
    std::seed_seq mix{std::uint32_t(seed), std::uint32_t(seed >> 32), std::uint32_t(what), std::uint32_t(number)};
    std::array<std::uint32_t, 1> drawn{};
    mix.generate(drawn.begin(), drawn.end());
    // The draw becomes a fraction below 1: with `longest` 2, a draw of 0x80000000 gives 1 second.
    const double late = longest * drawn[0] * 0x1p-32;
    lastComes = std::max(lastComes, Clock::RealTime() + late);
    return late;
}

}  // namespace engine
