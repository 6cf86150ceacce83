#pragma once
#include <string>

#include "engine/scene/Template.h"
#include "game/playscreen/effects/players/ParticlePlayer.h"
#include "game/shell/effects/Emitter.h"

namespace game {

// What the effects of pieces are put together from: rows for their tables.

/// In front of everything on the board.
constexpr int EffectsOrder = 3000;

/// On a child object of its own, above the board. It plays when told to.
inline ParticleSystem& AddEmitter(Object& parent, const Emitter& row, int order = EffectsOrder)
{
    return AddEmitter(parent, row, Layer::Mechanics, order);
}

/// Adds the rows below the player's object and has it play them. What is seen last decides when the effect is over.
void AddEmitters(ParticlePlayer& player, const std::vector<Emitter>& rows, int order = EffectsOrder);

/// A puff swells, then breaks up into nothing: it never lies as a veil over the pieces that follow.
inline const std::vector<float> PuffSizes{0.5f, 1, 0.85f, 0.5f, 0};

/// A flash of light that swells and goes.
Emitter Flash(float size, float seconds, Color color, int order = 0);
/// A ring that runs outwards.
Emitter Wave(float size, float seconds, Color color, float delay = 0);
/// Pieces that fly apart and fall, in any of the colours; of the white `effects/chip` if no other pictures are named.
Emitter Chips(int count, std::vector<Color> colors, std::vector<std::string_view> pictures = {"effects/chip"});
/// Chips of what they are made of: wood, rock, glass and ice, sheet metal, or bars.
Emitter WoodChips(int count, std::vector<Color> colors);
Emitter RockChips(int count, std::vector<Color> colors);
Emitter GlassChips(int count, std::vector<Color> colors);
Emitter SteelChips(int count, std::vector<Color> colors);
Emitter Bars(int count, std::vector<Color> colors);
/// Of a balloon.
Emitter Scraps(int count, std::vector<Color> colors);
/// Of something thick, large and small.
Emitter Blobs(int count, std::vector<Color> colors);
Emitter Smoke(int count, Color color, float size = 0.6f);
Emitter Sparkles(int count, std::vector<Color> colors);

/// A template of an effect that shows all the rows.
template <class Player = ParticlePlayer>
Template Effect(std::string name, std::vector<Emitter> rows)
{
    return Template(std::move(name),
                    [rows = std::move(rows)](Object& object) { AddEmitters(object.Add<Player>(), rows); });
}
/// Its chips and sparkles take the colour of the piece; a `TintedParticlePlayer`.
template <class Player>
Template TintedEffect(std::string name, std::vector<Emitter> rows)
{
    return Template(std::move(name), [rows = std::move(rows)](Object& object) {
        auto& player = object.Add<Player>();
        AddEmitters(player, rows);
        for (std::size_t i = 0; i < rows.size(); ++i)
            if (rows[i].Colors.empty()) player.ParticlesToPaint.push_back(player.Particles[i]);
    });
}

}  // namespace game
