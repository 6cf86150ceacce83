/*
 * Defines the oyster: a HidingItem with its own rule for hits in one frame, two sounds for an
 * explosion, and effects for opening, being taken and closing.
 */
#include "engine/core/Clock.h"
#include "game/items/Kinds.h"
#include "game/items/turns/HidingItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

constexpr Color Shell = Color::Rgb(0xFF9AC8), DarkShell = Color::Rgb(0xC0488E), Pearl = Color::Rgb(0xF4F7FF);

/// Hits of different blasts count, also in one frame; a group is one hit.
class OysterItem : public HidingItem {
public:
    // Several cells of a group can explode beside it in one frame. Without this test two of them
    // could open it and take it at once, since TryExplode below forces hits within a frame
    // through.
    bool CanExplodeDueToExplodeInNeigbour(MatchType) const override { return LatestExplode != Clock::Frame(); }
    bool TryExplode(bool) override { return HidingItem::TryExplode(true); }
    void PlayExplodeAudio() override
    {
        HidingItem::PlayExplodeAudio();
        Item::PlayExplodeAudio();
    }
};

const Template OysterTemplate = LayeredItemTemplate<OysterItem>("Oyster", kinds::Oyster);
const Template Opens = Effect("OysterOpens", {Flash(1.4f, 0.3f, Pearl), Sparkles(7, {White, Shell})});
const Template Taken = Effect("OysterTaken", {Flash(1.9f, 0.25f, White), Wave(1.9f, 0.3f, Shell),
                                              Chips(10, {Shell, DarkShell, Pearl}), Sparkles(8, {White, Pearl})});

Emitter RisingBubbles()
{
    Emitter bubbles = Chips(6, {White, Pearl}, {"effects/bubble"});
    bubbles.Speed = {0.4f, 1.4f};
    bubbles.Spin = 0;
    // Negative gravity makes the bubbles rise instead of falling like other chips.
    bubbles.Gravity = -4;
    return bubbles;
}
const Template Closes = Effect("OysterCloses", {Wave(1.3f, 0.25f, Pearl), RisingBubbles()});

}  // namespace

// Closes has to stay the first of the particles: HidingItem plays entry 0 when the oyster shuts
// again.
const ItemKind kinds::Oyster{
    .Type = ItemType::Oyster,
    .GoalPicture = "goals/oyster",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Layers = {{"items/oyster_open", {AudioTag::ItemOyster2}, &Taken},
               {"items/oyster_closed", {AudioTag::ItemOyster1}, &Opens}},
    .Resources = {.Prefab = &OysterTemplate, .Particles = {&Closes}},
};

}  // namespace game
