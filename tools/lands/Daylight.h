#pragma once
#include "tools/lands/Land.h"
#include "tools/lands/Photos.h"

namespace lands {

/// A thing, or a part of one, that the game moves: `data-moves` in the kit says how.
struct Mover {
    std::string motion;
    Point foot;        ///< What stays in its place when it moves, in the land's picture.
    int x = 0, y = 0;  ///< Its left upper corner there.
    int w = 0, h = 0;
    art::Pixels pixels;
};

/// A land in its light: things are round and throw long shadows away from the sun, what is far lies in the haze.
struct Daylight {
    Photo still;                ///< With tufts in the grass, without what moves.
    std::vector<Mover> movers;  ///< From back to front.
    Photo whole;                ///< With all that moves, without tufts: out of focus they would be spots.

    /// Throws std::runtime_error.
    explicit Daylight(const Scene& scene);
};

}  // namespace lands
