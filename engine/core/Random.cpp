/*
 * Keeps two generators: `Seed` sets both, but drawing from one never moves the other on.
 */
#include "engine/core/Random.h"

#include <random>

namespace engine {

namespace {

std::mt19937_64 source(1), aside(std::random_device{}());

double Fraction(uint64_t number)
{
    // A double holds 53 bits exactly, so the result can't round up to 1.
    return double(number >> 11) * 0x1p-53;
}

}  // namespace

void Random::Seed(uint64_t seed)
{
    source.seed(seed);
    aside.seed(seed);
}

int Random::Range(int low, int high)
{
    if (high <= low) return low;
    uint64_t span = uint64_t(int64_t(high) - low);
    // Scales by the product's upper 64 bits: span 10 and a draw of 2^63 give 5.
    return int(low + int64_t(((unsigned __int128)source() * span) >> 64));
}

double Random::Value()
{
    return Fraction(source());
}

double Random::Aside()
{
    return Fraction(aside());
}

float Random::Range(float low, float high)
{
    return low + float(Value() * (high - low));
}

}  // namespace engine
