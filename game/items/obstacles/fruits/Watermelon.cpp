/*
 * Describes a fruit of three layers that opens further hit by hit, using the plain layered item
 * with its own effects. The layers are listed from the last to the outermost, so Crack plays
 * first, then Splash, then Burst.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

constexpr Color Rind = Color::Rgb(0x5BC23A), DarkRind = Color::Rgb(0x127A2C), Flesh = Color::Rgb(0xFF5A5A),
                Seed = Color::Rgb(0x3A1020), Juice = Color::Rgb(0xFFB3AC);

const Template WatermelonTemplate = LayeredItemTemplate("Watermelon", kinds::WaterMelon);
const Template Crack = Effect("WatermelonCrack", {Chips(6, {Rind, DarkRind}), Chips(4, {Flesh}), Smoke(3, Juice)});
const Template Splash = Effect("WatermelonSplash", {Chips(8, {Flesh, Rind}), Chips(4, {Seed}), Smoke(4, Juice)});
const Template Burst = Effect("WatermelonBurst", {Flash(1.8f, 0.2f, White), Wave(1.8f, 0.3f, Juice),
                                                  Chips(14, {Flesh, Flesh, Rind, Seed}), Smoke(7, Juice, 0.8f)});

}  // namespace

// The goal shows watermelon_3, the picture of the outermost layer. The first two hits share one
// sound and the last has its own.
const ItemKind kinds::WaterMelon{
    .Type = ItemType::WaterMelon,
    .GoalPicture = "goals/watermelon_3",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Layers = {{"items/watermelon_1", {AudioTag::ItemWaterMelon2}, &Burst},
               {"items/watermelon_2", {AudioTag::ItemWaterMelon1}, &Splash},
               {"items/watermelon_3", {AudioTag::ItemWaterMelon1}, &Crack}},
    .Resources = {.Prefab = &WatermelonTemplate},
};

}  // namespace game
