/*
 * Describes a crate of three layers that does not fall and is hurt by groups of whatever colour.
 * It needs no class of its own: the traits and the layer table say how it behaves.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

constexpr Color Wood = Color::Rgb(0xEFAA5C), DarkWood = Color::Rgb(0xC9783A), Steel = Color::Rgb(0xC9D6F2);

const Template CrateTemplate = LayeredItemTemplate("Crate", kinds::Crate);
const Template CrateBurst =
    Effect("CrateBurst", {Flash(1.5f, 0.2f, White), WoodChips(11, {Wood, DarkWood}), Smoke(5, Color::Rgb(0xFFE3BE))});
const Template PlankLoss = Effect("PlankLoss", {WoodChips(6, {Wood, DarkWood}), Smoke(3, Color::Rgb(0xFFE3BE))});
const Template SteelLoss = Effect("SteelLoss", {SteelChips(7, {Steel, White}), Sparkles(4, {White})});

}  // namespace

// The last layer comes first in the list, so a full crate goes from crate_3 with SteelLoss through
// crate_2 with PlankLoss to crate_1 with CrateBurst.
const ItemKind kinds::Crate{
    .Type = ItemType::Crate,
    .GoalPicture = "goals/crate",
    .Traits =
        {.Score = 500, .HurtByMatches = Matches::AnyColor, .Falls = false, .Tappable = false, .TakesShadow = true},
    .Layers = {{"items/crate_1", {AudioTag::ItemCrate1}, &CrateBurst},
               {"items/crate_2", {AudioTag::ItemCrate23}, &PlankLoss},
               {"items/crate_3", {AudioTag::ItemCrate23}, &SteelLoss}},
    .Resources = {.Prefab = &CrateTemplate},
};

}  // namespace game
