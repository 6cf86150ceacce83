#pragma once
#include "engine/core/Vector.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/Prelude.h"

namespace game {

/// What falls or floats in the air of a land.
struct Weather {
    const char* picture;
    std::vector<Color> colors;
    float perSecond;
    Spread size, speed;  // units, units a second
    float direction;     // degrees
    std::vector<float> alphaOverLife{0, 1, 1, 0};
};

/// What moves on the land of an episode.
struct LandLife {
    Color clouds;  ///< Transparent where there is no sky.
    const Weather* weather = nullptr;
    const char* flyer = nullptr;

    /// 0 is the champions league.
    static const LandLife& Of(int episode);
};

}  // namespace game
