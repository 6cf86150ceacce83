/*
 * Makes the building blocks of effects: most functions here return an Emitter value with pictures,
 * sizes and motion, and play nothing. The solid pieces go through Debris, which starts from Chips
 * and changes size and radius; Blobs alters the result once more. AddEmitters turns a list of such
 * rows into particle systems of one player.
 */
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

Emitter Debris(int count, std::vector<Color> colors, std::vector<std::string_view> pictures, Spread size)
{
    // Lifetime, speed and gravity come from Chips, so a change there reaches wood, rock, glass,
    // steel, bars, scraps and blobs alike.
    Emitter pieces = Chips(count, std::move(colors), std::move(pictures));
    pieces.Size = size;
    pieces.Radius = 0.42f;  // it breaks where it stands
    return pieces;
}

}  // namespace

// Swells slightly past `size` while it fades: with 2 it grows from 1 to 2.2.
Emitter Flash(float size, float seconds, Color color, int order)
{
    return {.Pictures = {"effects/glow"},
            .Count = 1,
            .Lifetime = seconds,
            .Size = size,
            .Colors = {color},
            .SizeOverLife = {0.5f, 1, 1.1f},
            .AlphaOverLife = {1, 0.7f, 0},
            .Light = 1,
            .Order = order};
}

// `size` is the ring's final size: with 2 it starts at 0.3, reaches 1.36 by the second step and
// then grows more slowly.
Emitter Wave(float size, float seconds, Color color, float delay)
{
    return {.Pictures = {"effects/ring"},
            .Count = 1,
            .Delay = delay,
            .Lifetime = seconds,
            .Size = size,
            .Colors = {color},
            .SizeOverLife = {0.15f, 0.68f, 0.9f, 1},
            .AlphaOverLife = {1, 0.8f, 0.3f, 0},
            .Light = 0.7f,
            .Order = 1};
}

// The pictures are string_views: the text they point to has to outlive the emitter, as literals
// do.
Emitter Chips(int count, std::vector<Color> colors, std::vector<std::string_view> pictures)
{
    return {.Pictures = std::move(pictures),
            .Count = count,
            .Lifetime = {0.55f, 0.85f},
            .Speed = {2.2f, 5.2f},
            .Size = {0.2f, 0.42f},
            .Spin = {-540, 540},
            .Radius = 0.25f,
            .Gravity = 15,
            .Colors = std::move(colors),
            .SizeOverLife = {1, 1, 0.4f},
            .AlphaOverLife = {1, 1, 1, 0},
            .Order = 3};
}

Emitter WoodChips(int count, std::vector<Color> colors)
{
    return Debris(count, std::move(colors), {"effects/splinter_1", "effects/splinter_2", "effects/splinter_3"},
                  {0.4f, 0.75f});
}

Emitter RockChips(int count, std::vector<Color> colors)
{
    return Debris(count, std::move(colors), {"effects/stone_1", "effects/stone_2", "effects/stone_3"}, {0.25f, 0.55f});
}

Emitter GlassChips(int count, std::vector<Color> colors)
{
    return Debris(count, std::move(colors), {"effects/glass_1", "effects/glass_2", "effects/glass_3"}, {0.25f, 0.55f});
}

Emitter SteelChips(int count, std::vector<Color> colors)
{
    return Debris(count, std::move(colors), {"effects/plate_1", "effects/plate_2"}, {0.3f, 0.55f});
}

Emitter Bars(int count, std::vector<Color> colors)
{
    return Debris(count, std::move(colors), {"effects/bar_1", "effects/bar_2"}, {0.45f, 0.7f});
}

Emitter Scraps(int count, std::vector<Color> colors)
{
    return Debris(count, std::move(colors), {"effects/scrap_1", "effects/scrap_2"}, {0.25f, 0.55f});
}

Emitter Blobs(int count, std::vector<Color> colors)
{
    Emitter drops = Debris(count, std::move(colors), {"effects/drop"}, {0.16f, 0.62f});
    drops.Rotation = drops.Spin = 0;  // the light stays above
    // They shrink to nothing, so they needn't fade as well and stay opaque.
    drops.SizeOverLife = {1, 1, 0.85f, 0.5f, 0};
    drops.AlphaOverLife = {1, 1};
    return drops;
}

// `size` scales both ends of the range: 1 gives 0.6 to 0.9, 2 gives 1.2 to 1.8.
Emitter Smoke(int count, Color color, float size)
{
    return {.Pictures = {"effects/smoke"},
            .Count = count,
            .Lifetime = {0.3f, 0.5f},
            .Speed = {0.8f, 2.2f},
            .Size = {0.6f * size, 0.9f * size},
            .Spin = {-90, 90},
            .Drag = 3,
            .Colors = {color},
            .SizeOverLife = PuffSizes,
            .AlphaOverLife = {0.9f, 0.8f, 0.7f},
            .Order = -1};
}

Emitter Sparkles(int count, std::vector<Color> colors)
{
    return {.Pictures = {"effects/sparkle", "effects/star"},
            .Count = count,
            .Lifetime = {0.35f, 0.6f},
            .Speed = {1.5f, 4},
            .Size = {0.18f, 0.36f},
            .Spin = {-300, 300},
            .Radius = 0.2f,
            .Drag = 3,
            .Colors = std::move(colors),
            .Light = 0.5f,
            .Order = 4};
}

void AddEmitters(ParticlePlayer& player, const std::vector<Emitter>& rows, int order)
{
    // Lower than an end time, so the first row becomes the main one until a later end beats it.
    // Without rows MainParticle stays as it was.
    float latest = -1;
    for (const Emitter& row : rows) {
        ParticleSystem& system = AddEmitter(player.GetObject(), row, order);
        player.Particles.push_back(system);
        // A looping row has no end and counts as later than those that stop. With equal ends the
        // earlier row stays, so of two looping rows the first is the main one.
        float end = row.Loops ? 1e9f : row.Delay + row.Duration + row.Lifetime.high;
        if (end > latest) player.MainParticle = system;
        latest = std::max(latest, end);
    }
}

}  // namespace game
