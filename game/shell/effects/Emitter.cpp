/*
 * Turns one table row into a particle system on a new child object, and returns it for the caller
 * to start or adjust.
 */
#include "game/shell/effects/Emitter.h"

namespace game {

ParticleSystem& AddEmitter(Object& parent, const Emitter& row, Layer layer, int order)
{
    Object& object = Object::Create(row.Pictures.empty() ? "Particles" : std::string(row.Pictures[0]), &parent);
    object.SetLocalPosition(row.Place);
    auto& system = object.Add<ParticleSystem>();
    for (std::string_view picture : row.Pictures)
        system.sprites.push_back(Sprites::Get(picture));
    // Without a count there is no burst, and the row gives only its steady flow per second.
    if (row.Count > 0) system.bursts = {{0, row.Count}};
    system.perSecond = row.PerSecond;
    system.startDelay = row.Delay;
    system.duration = row.Duration;
    system.loops = row.Loops;
    system.lifetime = row.Lifetime;
    system.speed = row.Speed;
    system.size = row.Size;
    system.rotation = row.Rotation;
    system.spin = row.Spin;
    system.box = row.Box;
    system.radius = row.Radius;
    system.direction = row.Direction;
    system.directionSpread = row.DirectionSpread;
    system.gravity = row.Gravity;
    system.drag = row.Drag;
    system.colors = row.Colors;
    system.sizeOverLife = row.SizeOverLife;
    system.alphaOverLife = row.AlphaOverLife;
    system.effect.additive = row.Light;
    system.stretch = row.Stretch;
    system.facesFlight = row.FacesFlight;
    system.fromEdge = row.FromEdge;
    system.inWorldSpace = !row.FollowsObject;
    // The caller starts it, or turns this on again as Guide does for its rings.
    system.playsOnCreation = false;
    system.decorates = row.Decorates;
    // The row's order counts from the effect's: 5000 with a row order of 2 gives 5002.
    system.SetOrder(layer, order + row.Order);
    return system;
}

}  // namespace game
