#pragma once
#include <string_view>
#include <vector>

#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

class ParticlePlayer;

/// One kind of particles of an effect, as a row of a table. Units are those of `ParticleSystem`.
struct Emitter {
    std::vector<std::string_view> Pictures;
    int Count = 0;  ///< at once, after the delay
    float PerSecond = 0, Delay = 0, Duration = 0.05f;
    bool Loops = false;
    Spread Lifetime = 0.5f, Speed = 0, Size = 0.3f, Rotation = {0, 360}, Spin = 0;
    float Radius = 0, Direction = 90, DirectionSpread = 180;
    float Gravity = 0, Drag = 0;
    std::vector<Color> Colors = {};
    std::vector<float> SizeOverLife = {1}, AlphaOverLife = {1, 1, 0};
    /// 0 covers what is behind, 1 only adds light.
    float Light = 0;
    float Stretch = 0;
    bool FacesFlight = false, FollowsObject = false, FromEdge = false;
    int Order = 0;  ///< above the effect's own
};

/// In front of everything on the board.
constexpr int EffectsOrder = 3000;

/// On a child object of its own. It plays when told to.
ParticleSystem& AddEmitter(Object& parent, const Emitter& row, int order = EffectsOrder);

/// Adds the rows below the player's object and has it play them. What is seen last decides when the effect is over.
void AddEmitters(ParticlePlayer& player, const std::vector<Emitter>& rows, int order = EffectsOrder);

}  // namespace game
