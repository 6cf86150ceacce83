#pragma once
#include "tools/lands/Land.h"
#include "tools/lands/Movers.h"
#include "tools/lands/Photos.h"

namespace lands {

/// A land in its light: things are round and throw long shadows away from the sun, what is far lies in the haze.
struct Daylight {
    Photo still;                ///< With tufts in the grass, without what moves.
    std::vector<Mover> movers;  ///< From back to front.
    Photo whole;                ///< With all that moves, without tufts: out of focus they would be spots.

    /// Throws std::runtime_error.
    explicit Daylight(const Scene& scene);
};

}  // namespace lands
