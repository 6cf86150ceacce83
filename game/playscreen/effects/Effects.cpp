// What the effects of the board look like, each as a table of its particles.
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/DiscoParticlePlayers.h"

namespace game {

namespace {

// These are constexpr, so they are ready before any of the tables below is built. Each table is an
// ordinary static, filled at program start in the order in which it stands here.
constexpr Color Gold = Color::Rgb(0xFFC928), Fire = Color::Rgb(0xFF7A1A), Sky = Color::Rgb(0x7FD4FF),
                Rose = Color::Rgb(0xFF6FD0), Cream = Color::Rgb(0xFFF3DC);

/// Puffs that make a ball of fire, about so wide: smoke, flames in it, their bright middle.
Emitter FirePuffs(int count, float size, float delay, Spread lifetime, Spread speed, Spread puff,
                  std::vector<Color> colors, int order)
{
    // Speeds, puff sizes and the starting radius grow with `size`; lifetimes and drag do not, so a
    // larger fire lasts just as long. With `size` 4.4 and speeds {1, 2} the puffs leave at 4.4 to
    // 8.8 units a second from a radius of 0.352. Alpha ends at 0.9, not 0: it is `PuffSizes`,
    // running down to 0, that makes them vanish, so a size curve that ends above 0 would let them
    // pop out of sight.
    return {.Pictures = {"effects/smoke"},
            .Count = count,
            .Delay = delay,
            .Lifetime = lifetime,
            .Speed = {speed.low * size, speed.high * size},
            .Size = {puff.low * size, puff.high * size},
            .Spin = {-120, 120},
            .Radius = 0.08f * size,
            .Drag = 5,
            .Colors = std::move(colors),
            .SizeOverLife = PuffSizes,
            .AlphaOverLife = {1, 1, 0.9f},
            .Order = order};
}

// The lowest of the three layers of fire, with order 4 below the flames' 7 and the core's 8. It
// also lives longest, up to 0.6 seconds against 0.42 and 0.34, so the fire burns out from its
// middle and pale smoke is what remains.
Emitter FireSmoke(float size, float delay)
{
    return FirePuffs(12, size, delay, {0.4f, 0.6f}, {1, 2}, {0.18f, 0.3f},
                     {Color::Rgb(0xFFE6D0), Color::Rgb(0xF4CDB4), Color::Rgb(0xE2B0A6)}, 4);
}

// The body of the fire. For the same `size` its puffs are larger but slower than those of the
// smoke, so the smoke gets out past them and shows as a rim.
Emitter Flames(float size, float delay)
{
    return FirePuffs(14, size, delay, {0.28f, 0.42f}, {0.5f, 1.5f}, {0.24f, 0.38f},
                     {Color::Rgb(0xFF6A14), Color::Rgb(0xFF8A1F), Color::Rgb(0xFFA928)}, 7);
}

// Fewest, slowest and shortest-lived of the three layers, drawn on top, so the brightness stays in
// the middle and goes first.
Emitter FireCore(float size, float delay)
{
    Emitter core = FirePuffs(9, size, delay, {0.2f, 0.34f}, {0.2f, 0.9f}, {0.2f, 0.34f},
                             {Color::Rgb(0xFFD23E), Color::Rgb(0xFFEFA0)}, 8);
    // `FirePuffs` has no parameter for light, so it is set on the finished row. At 0.4 the puffs
    // still partly cover the flames behind them and partly brighten them.
    core.Light = 0.4f;
    return core;
}

/// They shoot out of the fire.
Emitter Embers(int count, Spread lifetime, Spread speed, Spread size, float delay = 0)
{
    // Unlike `FirePuffs`, nothing here is scaled: each table passes speeds and sizes that suit its
    // own blast. The streak is a long picture with a direction, hence `FacesFlight`. Order 7 puts
    // embers level with the flames and under the core, so they appear to come from inside the
    // fire.
    return {.Pictures = {"effects/streak"},
            .Count = count,
            .Delay = delay,
            .Lifetime = lifetime,
            .Speed = speed,
            .Size = size,
            .Radius = 0.2f,
            .Gravity = 8,
            .Drag = 3,
            .Colors = {Gold, Fire, White},
            .Light = 0.8f,
            .FacesFlight = true,
            .Order = 7};
}

/// Stays with an item that moves away.
Emitter Following(Emitter row)
{
    // The row comes in by value, so a temporary from `Flash` or `Wave` can be changed here and
    // handed on without touching a shared table.
    row.FollowsObject = true;
    return row;
}

}  // namespace

const std::vector<Emitter> DefaultExplosionRows = {
    Flash(1.6f, 0.25f, White),
    {.Pictures = {"effects/smoke"},
     .Count = 5,
     .Lifetime = {0.35f, 0.55f},
     .Speed = {0.8f, 1.8f},
     .Size = {0.4f, 0.65f},
     .Spin = {-90, 90},
     .Drag = 3,
     .SizeOverLife = PuffSizes,
     .AlphaOverLife = {0.9f, 0.8f}},
    {.Pictures = {"effects/star", "effects/sparkle"},
     .Count = 6,
     .Lifetime = {0.4f, 0.6f},
     .Speed = {2, 4},
     .Size = {0.15f, 0.3f},
     .Spin = {-360, 360},
     .Gravity = 6,
     .Order = 2},
};
// `Effect` copies the rows into the template while the statics are being built, so a table has to
// stand above its template in this file. A later change to the table would not reach the template.
const Template ParticlePool::DefaultExplosion = Effect("DefaultExplosion", DefaultExplosionRows);

// The cube lights up, swells for a moment and shrinks away, while its shards fly on.
constexpr float PopSeconds = 0.14f;
// Shared by the coloured cube and the white one over it. Both need the same sizes and the same
// `PopSeconds`, or the white would stick out beyond the cube or uncover its edge.
const std::vector<float> PopSizes{1, 1.12f, 0.95f, 0.6f, 0.25f};
// The position of each row matters: the template below picks the particle systems by index, 0 for
// the glow up to 5 for the white cube. A row put in or moved here must be followed there. What
// lies over what is set by `Order` instead: smoke at -1, glow 0, cube 2, white 3, shards 5,
// sparkles 6.
const std::vector<Emitter> SolidColorExplosionRows = {
    {.Pictures = {"effects/glow"},
     .Count = 1,
     .Lifetime = 0.2f,
     .Size = 1.9f,
     .SizeOverLife = {0.6f, 1, 1.1f},
     .AlphaOverLife = {0.6f, 0.4f, 0},
     .Light = 0.8f},
    {.Pictures = {"effects/shard_red_1"},
     .Count = 6,
     .Lifetime = {0.5f, 0.85f},
     .Speed = {2.5f, 5.5f},
     .Size = {0.26f, 0.52f},
     .Spin = {-540, 540},
     .Radius = 0.4f,
     .Gravity = 18,
     .SizeOverLife = {0.7f, 1, 1, 0.8f, 0.5f},
     .AlphaOverLife = {1, 1, 1, 0},
     .Order = 5},
    {.Pictures = {"effects/sparkle"},
     .Count = 4,
     .Lifetime = {0.3f, 0.5f},
     .Speed = {1.5f, 3.5f},
     .Size = {0.2f, 0.36f},
     .Spin = {-200, 200},
     .Radius = 0.2f,
     .Drag = 3,
     .Light = 0.6f,
     .Order = 6},
    {.Pictures = {"effects/smoke"},
     .Count = 2,
     .Lifetime = {0.22f, 0.32f},
     .Speed = {0.4f, 0.9f},
     .Size = {0.45f, 0.6f},
     .SizeOverLife = PuffSizes,
     .AlphaOverLife = {0.5f, 0.4f},
     .Order = -1},
    {.Pictures = {"items/cube_red"},
     .Count = 1,
     .Lifetime = PopSeconds,
     .Size = 1.1f,
     .Rotation = 0,
     .SizeOverLife = PopSizes,
     .AlphaOverLife = {1, 1, 1, 0.8f},
     .Order = 2},
    {.Pictures = {"effects/cube_white"},
     .Count = 1,
     .Lifetime = PopSeconds,
     .Size = 1.1f,
     .Rotation = 0,
     .SizeOverLife = PopSizes,
     .AlphaOverLife = {0.15f, 0.35f, 0.15f, 0, 0},
     .Order = 3},
};
// Written out rather than made with `Effect` because the player needs to know which particle
// system plays which part. This function reads the table each time it builds an object, and
// `AddEmitters` must run first, since it fills `Particles`.
const Template ParticlePool::SolidColorExplosion("CubeExplosion", [](Object& object) {
    auto& player = object.Add<SolidColorParticlePlayer>();
    AddEmitters(player, SolidColorExplosionRows);
    player.Glow = player.Particles[0];
    player.BigPieces = player.Particles[1];
    player.CubeFragments = player.Particles[2];
    player.SmokeParticle = player.Particles[3];
    player.Cube = player.Particles[4];
    // Both cubes are raised by the same 0.124 units, so that the white one stays exactly over the
    // coloured one. The list holds copies of the references, but they lead to the same two
    // objects.
    for (auto& whole : {player.Particles[4], player.Particles[5]})  // the effect plays at the middle of the front
        whole->GetObject().SetLocalPosition({0, 0.124f});
    // Takes the values of the two fields as they are now, so it has to come after they are set. It
    // names the shards and the sparkles only, not the glow, the smoke or the cubes.
    player.BurstModifierParticles = {player.BigPieces, player.CubeFragments};
});

// While the bomb swells, it glows.
constexpr float BombSwells = 0.06f;
// Every row but the first waits for `BombSwells`. The first glow lives 0.13 seconds and so still
// shines for 0.07 after the fire has broken out, which hides the change. The longest smoke puff
// ends the effect, at most 0.06 + 0.6 = 0.66 seconds after the start.
const std::vector<Emitter> BombExplodeRows = {
    {.Pictures = {"effects/glow"},
     .Count = 1,
     .Lifetime = 0.13f,
     .Size = 3,
     .Colors = {Fire},
     .SizeOverLife = {0.4f, 1},
     .AlphaOverLife = {0.5f, 1, 0},
     .Light = 0.7f,
     .Order = -1},
    {.Pictures = {"effects/glow"},
     .Count = 1,
     .Delay = BombSwells,
     .Lifetime = 0.2f,
     .Size = 5.5f,
     .Colors = {Color::Rgb(0xFFB04A)},
     .SizeOverLife = {0.6f, 1, 1.1f},
     .AlphaOverLife = {0.9f, 0.5f, 0},
     .Light = 0.8f,
     .Order = 4},
    Wave(5.4f, 0.4f, Gold, BombSwells),
    FireSmoke(4.4f, BombSwells),
    Flames(4.8f, BombSwells),
    FireCore(4.8f, BombSwells),
    Embers(18, {0.3f, 0.55f}, {6, 13}, {0.35f, 0.6f}, BombSwells),
};
const Template ParticlePool::BombExplodeParticle = Effect("BombExplode", BombExplodeRows);

// Nothing waits for a swelling bomb here. Smoke and flames each come twice, at size 13 and a
// moment later at 9: the puffs of the large ones run outwards and the smaller ones fill the middle
// that they leave. The flash has order -1 to stay behind all of the fire. Embers are seen last,
// for up to 0.9 seconds; the second wave is over at 0.08 + 0.7 = 0.78.
const std::vector<Emitter> DoubleBombExplodeRows = {
    Flash(11, 0.16f, Color::Rgb(0xFF7A1A), -1),
    Wave(12, 0.5f, Gold),
    Wave(15, 0.7f, Rose, 0.08f),
    {.Pictures = {"effects/sun_rays"},
     .Count = 1,
     .Lifetime = 0.5f,
     .Size = 13,
     .Spin = 90,
     .Colors = {Color::Rgb(0xFFB04A)},
     .SizeOverLife = {0.3f, 0.9f, 1.1f},
     .AlphaOverLife = {0.9f, 0.6f, 0},
     .Light = 1,
     .Order = 1},
    FireSmoke(13, 0),
    FireSmoke(9, 0.05f),
    Flames(13, 0),
    Flames(9, 0.04f),
    FireCore(10, 0),
    Embers(44, {0.4f, 0.9f}, {10, 24}, {0.5f, 1}),
};
const Template ParticlePool::DoubleBombExplodeParticle = Effect("DoubleBombExplode", DoubleBombExplodeRows);

// Built like the double bomb, but with one layer each of smoke, flames and core. The embers
// outlast the rest, with up to 0.7 seconds against 0.66 for the second wave, delay included.
const std::vector<Emitter> RocketAndBombRows = {
    Flash(8, 0.16f, Fire, -1),
    Wave(9, 0.45f, Gold),
    Wave(11, 0.6f, Sky, 0.06f),
    FireSmoke(7, 0),
    Flames(7, 0),
    FireCore(6, 0),
    Embers(28, {0.35f, 0.7f}, {8, 18}, {0.4f, 0.8f}),
};
const Template ParticlePool::RocketAndBombParticle = Effect("RocketAndBomb", RocketAndBombRows);

const std::vector<Emitter> ComboCreationRows = {
    Flash(4, 0.35f, White, 4),
    Wave(4.5f, 0.4f, Sky),
    {.Pictures = {"effects/sparkle", "effects/star"},
     .Count = 16,
     .Lifetime = {0.4f, 0.7f},
     .Speed = {3, 7},
     .Size = {0.25f, 0.5f},
     .Spin = {-300, 300},
     .Drag = 4,
     .Colors = {White, Gold, Sky},
     .Light = 0.6f,
     .Order = 3},
};
const Template ParticlePool::ComboCreationParticle = Effect("ComboCreation", ComboCreationRows);

// Both rows loop, so the hint has no end of its own. A glow every 0.4 seconds that lives 0.8 makes
// two at a time, one fading in as the other fades out: a steady pulse without a gap. The sparkles
// keep their alpha at 1 and grow from 0 and back instead.
const std::vector<Emitter> ComboHintParticleRows = {
    {.Pictures = {"effects/glow"},
     .PerSecond = 2.5f,
     .Duration = 1,
     .Loops = true,
     .Lifetime = 0.8f,
     .Size = 2.6f,
     .Colors = {Color::Rgb(0xFFD25A)},
     .AlphaOverLife = {0, 0.9f, 0},
     .Light = 1,
     .FollowsObject = true,
     .Decorates = true},
    {.Pictures = {"effects/sparkle"},
     .PerSecond = 7,
     .Duration = 1,
     .Loops = true,
     .Lifetime = {0.4f, 0.7f},
     .Size = {0.15f, 0.32f},
     .Spin = {-90, 90},
     .Radius = 0.5f,
     .SizeOverLife = {0, 1, 0},
     .AlphaOverLife = {1},
     .Light = 0.5f,
     .FollowsObject = true,
     .Decorates = true},
};
// The first row of the table, the glow, becomes `FirstParticle` and the second, the sparkles,
// `SecondParticle`. The order of the rows must stay as it is.
const Template ParticlePool::ComboHintParticle("ComboHint", [](Object& object) {
    auto& player = object.Add<SortingParticlePlayer>();
    AddEmitters(player, ComboHintParticleRows);
    player.FirstParticle = player.Particles[0];
    player.SecondParticle = player.Particles[1];
});

// About four sparkles are alive at a time: 12 a second, each for 0.2 to 0.45 seconds. They do not
// follow the object, so they stay where they arose when it moves on.
const std::vector<Emitter> DiscoRayParticleRows = {
    {.Pictures = {"effects/sparkle"},
     .PerSecond = 12,
     .Duration = 1,
     .Loops = true,
     .Lifetime = {0.2f, 0.45f},
     .Speed = {0.5f, 1.5f},
     .Size = {0.2f, 0.4f},
     .Light = 0.7f},
};
// Three parts hang below the player's object: the beam, a child that can be turned, and the
// sparkles of the table.
const Template ParticlePool::DiscoRayParticle("DiscoRay", [](Object& object) {
    auto& player = object.Add<DiscoRayParticlePlayer>();
    Object& beam = Object::Create("Beam", &object);
    // Order 1640 lies well below the `EffectsOrder` of 3000 at which the emitters are added, so
    // sparkles and glow are drawn over the beam.
    player.Beam = beam.Add<SpriteRenderer>(Sprites::Get("effects/disco_ray"), Layer::Mechanics, 1640);
    player.Beam->effect.additive = 0.8f;
    // An object of its own for the glow, so that turning it leaves the beam and the sparkles as
    // they are.
    Object& turning = Object::Create("Turning", &object);
    player.RotateTransform = turning;
    AddEmitters(player, DiscoRayParticleRows);
    player.DiscoRayColorGlow = AddEmitter(turning, {.Pictures = {"effects/light_burst"},
                                                    .PerSecond = 5,
                                                    .Duration = 1,
                                                    .Loops = true,
                                                    .Lifetime = 0.4f,
                                                    .Size = 1.5f,
                                                    .Rotation = 0,
                                                    .AlphaOverLife = {0, 0.8f, 0},
                                                    .Light = 0.9f,
                                                    .FollowsObject = true});
    // `AddEmitter` only makes the particle system and returns it, whereas `AddEmitters` also hands
    // its rows to the player. The glow therefore has to be put among the player's particles by
    // hand. It comes after the table's row, at index 1.
    player.Particles.push_back(player.DiscoRayColorGlow);
});

// The flash comes once, but the sparkles loop, so whoever plays this effect also has to stop it.
const std::vector<Emitter> DiscoRayReachedRows = {
    Flash(1.8f, 0.25f, White),
    {.Pictures = {"effects/sparkle"},
     .PerSecond = 8,
     .Duration = 1,
     .Loops = true,
     .Lifetime = {0.25f, 0.5f},
     .Size = {0.15f, 0.35f},
     .Radius = 0.45f,
     .SizeOverLife = {0, 1, 0},
     .AlphaOverLife = {1},
     .Light = 0.5f},
};
const Template ParticlePool::DiscoRayReachedParticle = Effect("DiscoRayReached", DiscoRayReachedRows);

// The confetti must remain the last row, because the template below finds it with `back()`. It is
// also what ends the effect, after up to 1.3 seconds.
const std::vector<Emitter> DiscoExplodeParticleRows = {
    Flash(9, 0.35f, White, 5),
    Wave(9, 0.5f, White),
    {.Pictures = {"effects/light_burst"},
     .Count = 1,
     .Lifetime = 0.55f,
     .Size = 10,
     .Spin = 120,
     .SizeOverLife = {0.3f, 1, 1.1f},
     .AlphaOverLife = {0.8f, 0.5f, 0},
     .Light = 1,
     .Order = 2},
    {.Pictures = {"effects/confetti_1", "effects/confetti_3", "effects/star"},
     .Count = 34,
     .Lifetime = {0.7f, 1.3f},
     .Speed = {4, 12},
     .Size = {0.2f, 0.4f},
     .Spin = {-500, 500},
     .Radius = 0.9f,
     .Gravity = 9,
     .Drag = 2,
     .Order = 6},
};
const Template ParticlePool::DiscoExplodeParticle("DiscoExplode", [](Object& object) {
    auto& player = object.Add<DiscoExplosionParticlePlayer>();
    AddEmitters(player, DiscoExplodeParticleRows);
    player.ColorDependantParticleSystem = player.Particles.back();
});

// Flash, ring and rays go along with the new item if it moves off at once. The stars are left out
// of `Following` on purpose of the look: they scatter from the place where the item arose.
const std::vector<Emitter> SpecialItemCreationRows = {
    Following(Flash(2.6f, 0.14f, White, 2)),
    Following(Wave(3, 0.35f, Color::Rgb(0xFFE9A0))),
    Following({.Pictures = {"effects/light_burst"},
               .Count = 1,
               .Lifetime = 0.4f,
               .Size = 3.4f,
               .Spin = 120,
               .Colors = {Color::Rgb(0xFFE08A)},
               .SizeOverLife = {0.4f, 1, 1.1f},
               .AlphaOverLife = {0.45f, 0.4f, 0},
               .Light = 1}),
    {.Pictures = {"effects/star", "effects/sparkle"},
     .Count = 12,
     .Lifetime = {0.4f, 0.65f},
     .Speed = {2.5f, 6},
     .Size = {0.22f, 0.42f},
     .Spin = {-300, 300},
     .Drag = 3,
     .Colors = {White, Gold},
     .Light = 0.4f,
     .Order = 3},
};
const Template ParticlePool::SpecialItemCreationParticle = Effect("SpecialItemCreation", SpecialItemCreationRows);

// The drag of 5 brakes the puffs soon after they start, so they gather in a ring about the place
// instead of flying off.
const std::vector<Emitter> SpecialItemPlaceRows = {
    Flash(2.4f, 0.3f, White),
    Wave(3, 0.4f, White),
    {.Pictures = {"effects/smoke"},
     .Count = 8,
     .Lifetime = {0.4f, 0.6f},
     .Speed = {2, 3.5f},
     .Size = {0.35f, 0.6f},
     .Drag = 5,
     .SizeOverLife = PuffSizes,
     .AlphaOverLife = {0.9f, 0.8f}},
};
const Template ParticlePool::SpecialItemPlaceParticle = Effect("SpecialItemPlace", SpecialItemPlaceRows);

// The spread of 80 in place of the default 180 keeps the dust to a fan about the default direction
// of 90, so it does not fly to all sides as in an explosion.
const std::vector<Emitter> AnvilHitRows = {
    Flash(4, 0.25f, White),
    Wave(5, 0.4f, White),
    {.Pictures = {"effects/smoke"},
     .Count = 16,
     .Lifetime = {0.5f, 0.8f},
     .Speed = {3, 7},
     .Size = {0.6f, 1.2f},
     .DirectionSpread = 80,
     .Drag = 5,
     .SizeOverLife = PuffSizes,
     .AlphaOverLife = {0.95f, 0.85f}},
};
const Template ParticlePool::AnvilHitParticle = Effect("AnvilHit", AnvilHitRows);

const std::vector<Emitter> RemainingMoveRayRows = {
    {.Pictures = {"effects/glow"},
     .PerSecond = 60,
     .Duration = 1,
     .Loops = true,
     .Lifetime = 0.35f,
     .Size = 1.4f,
     .Colors = {Gold},
     .SizeOverLife = {1, 0.2f},
     .AlphaOverLife = {0.8f, 0},
     .Light = 1},
    {.Pictures = {"effects/star", "effects/sparkle"},
     .PerSecond = 40,
     .Duration = 1,
     .Loops = true,
     .Lifetime = {0.3f, 0.6f},
     .Speed = {0.3f, 1.5f},
     .Size = {0.15f, 0.35f},
     .Spin = {-300, 300},
     .Colors = {White, Gold},
     .Order = 1},
};
const Template ParticlePool::RemainingMoveRayParticle = Effect("RemainingMoveRay", RemainingMoveRayRows);

// The sparkles lie above the flash and outlive it, 0.35 to 0.55 seconds against 0.3.
const std::vector<Emitter> RemainingMoveReplaceRows = {
    Flash(2.2f, 0.3f, White),
    {.Pictures = {"effects/sparkle"},
     .Count = 7,
     .Lifetime = {0.35f, 0.55f},
     .Speed = {1.5f, 4},
     .Size = {0.2f, 0.4f},
     .Drag = 3,
     .Colors = {White, Gold},
     .Light = 0.5f,
     .Order = 1},
};
const Template ParticlePool::RemainingMoveReplaceParticle = Effect("RemainingMoveReplace", RemainingMoveReplaceRows);

// `FromEdge` with a radius of 0.45 starts the drops on the rim of a circle 0.9 wide, where the
// skin of the bubble was, and not within it.
const std::vector<Emitter> BubbleExplosionRows = {
    Wave(1.5f, 0.25f, Sky),
    {.Pictures = {"effects/confetti_3"},
     .Count = 9,
     .Lifetime = {0.3f, 0.5f},
     .Speed = {1.5f, 3.5f},
     .Size = {0.08f, 0.18f},
     .Radius = 0.45f,
     .Gravity = 7,
     .Colors = {White, Color::Rgb(0xC8F0FF), Sky},
     .AlphaOverLife = {0.9f, 0.8f, 0},
     .FromEdge = true,
     .Order = 1},
};
const Template ParticlePool::BubbleExplosion = Effect("BubbleExplosion", BubbleExplosionRows);

// To both sides of what has landed.
const std::vector<Emitter> LandingDustRows = {
    {.Pictures = {"effects/smoke"},
     .Count = 7,
     .Lifetime = {0.25f, 0.42f},
     .Speed = {0.8f, 2.4f},
     .Size = {0.18f, 0.36f},
     .Spin = {-90, 90},
     .Box = {0.9f, 0},
     .DirectionSpread = 70,
     .Drag = 5,
     .Colors = {Cream},
     .SizeOverLife = PuffSizes,
     .AlphaOverLife = {0.75f, 0.6f}},
};
// `Impact::Land` has this created without playing it, scales it by the speed of the fall and only
// then starts it.
const Template ParticlePool::LandingDust = Effect("LandingDust", LandingDustRows);

// `Rotation` is 0 in both rows because the default is a random angle from 0 to 360, which would
// set ring and square askew on the piece. Both start and end at alpha 0, so neither pops in or
// out; the ring stays 0.2 seconds longer.
const std::vector<Emitter> GroupShineRows = {
    {.Pictures = {"board/hint_ring"},
     .Count = 1,
     .Lifetime = 0.7f,
     .Size = 1.32f,
     .Rotation = 0,
     .SizeOverLife = {0.96f, 1.04f, 1},
     .AlphaOverLife = {0, 1, 0.8f, 0},
     .FollowsObject = true,
     .Decorates = true,
     .Order = 1},
    {.Pictures = {"effects/cube_white"},
     .Count = 1,
     .Lifetime = 0.5f,
     .Size = 1.1f,
     .Rotation = 0,
     .AlphaOverLife = {0, 0.4f, 0},
     .FollowsObject = true,
     .Decorates = true},
};
const Template ParticlePool::GroupShineParticle = Effect("GroupShine", GroupShineRows);

}  // namespace game
