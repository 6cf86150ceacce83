/*
 * Describes an obstacle with a single layer, so one hit plays its sound and the confetti burst
 * together and ends it.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

// Has to stay above Burst, which reads Paper[1] while it is being initialised: objects in one
// source file are set up in the order of their definitions.
const std::vector<Color> Paper = {Color::Rgb(0xFF6FD0), Color::Rgb(0xFFD25A), Color::Rgb(0x57D3FF),
                                  Color::Rgb(0x8BE04E)};

const Template PinataTemplate = LayeredItemTemplate("Pinata", kinds::Pinata);
const Template Burst =
    Effect("PinataBurst", {Flash(1.8f, 0.2f, White), Wave(1.8f, 0.3f, Paper[1]),
                           Chips(18, Paper, {"effects/confetti_1", "effects/confetti_2", "effects/confetti_3"}),
                           Sparkles(6, {White, Paper[1]})});

}  // namespace

/// Only blasts break it.
const ItemKind kinds::Pinata{
    .Type = ItemType::Pinata,
    .GoalPicture = "goals/pinata",
    .Traits = {.Score = 1000, .CastsShadow = true},
    .Layers = {{"items/pinata", {AudioTag::ItemPinata}, &Burst}},
    .Resources = {.Prefab = &PinataTemplate},
};

}  // namespace game
