#pragma once
#include <string_view>
#include <vector>

#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// One kind of particles, as a row of a table. Units are those of `ParticleSystem`.
struct Emitter {
    std::vector<std::string_view> Pictures;
    Vec2 Place = {};  ///< below the parent
    int Count = 0;    ///< at once, after the delay
    float PerSecond = 0, Delay = 0, Duration = 0.05f;
    bool Loops = false;
    Spread Lifetime = 0.5f, Speed = 0, Size = 0.3f, Rotation = {0, 360}, Spin = 0;
    Vec2 Box = {};
    float Radius = 0, Direction = 90, DirectionSpread = 180;
    float Gravity = 0, Drag = 0;
    std::vector<Color> Colors = {};
    std::vector<float> SizeOverLife = {1}, AlphaOverLife = {1, 1, 0};
    /// 0 covers what is behind, 1 only adds light.
    float Light = 0;
    float Stretch = 0;
    bool FacesFlight = false, FollowsObject = false, FromEdge = false;
    bool Decorates = false;  ///< see `Renderer`
    int Order = 0;  ///< above that of the whole effect
};

/// On a child object of its own. It plays when told to.
ParticleSystem& AddEmitter(Object& parent, const Emitter& row, Layer layer, int order);

}  // namespace game
