#include "game/items/Kinds.h"
#include "game/items/turns/HidingItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

constexpr Color Earth = Color::Rgb(0xA5622F), DarkEarth = Color::Rgb(0x5E2A0B), Fur = Color::Rgb(0x8C6BC8);

const Template MoleTemplate = LayeredItemTemplate<HidingItem>("Mole", kinds::Mole);
const Template LooksOut = Effect("MoleLooksOut", {Chips(9, {Earth, DarkEarth}), Smoke(3, Color::Rgb(0xE8C9A4))});
const Template Caught = Effect("MoleCaught", {Flash(1.8f, 0.2f, White), Wave(1.9f, 0.3f, Color::Rgb(0xFFD25A)),
                                              Chips(10, {Earth, DarkEarth, Fur}), Sparkles(8, {White})});

}  // namespace

const ItemKind kinds::Mole{
    .Type = ItemType::Mole,
    .GoalPicture = "goals/mole",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .Falls = false},
    .Layers = {{"items/mole_up", {AudioTag::ItemMole2}, &Caught},
               {"items/mole_down", {AudioTag::ItemMole1}, &LooksOut}},
    .Resources = {.Prefab = &MoleTemplate},
};

}  // namespace game
