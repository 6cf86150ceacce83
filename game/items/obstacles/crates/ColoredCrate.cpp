/*
 * Describes a crate of three layers that does not fall and gives way to groups of its own colour.
 * The layers are listed from the last to the outermost, so SteelLoss plays first, then PlankLoss,
 * then Burst.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

constexpr Color Wood = Color::Rgb(0xEFAA5C), Steel = Color::Rgb(0xC9D6F2), Dust = Color::Rgb(0xFFE3BE);

const Template ColoredCrateTemplate = LayeredItemTemplate("ColoredCrate", kinds::ColoredCrate);
// The first wood chips get an empty colour list, unlike the plain wood beside them, and the effect
// is built with a tinting player.
const Template Burst = TintedEffect<ColoredCrateExplodeParticlePlayer>(
    "ColoredCrateBurst", {Flash(1.5f, 0.2f, White), WoodChips(9, {}), WoodChips(5, {Wood}), Smoke(5, Dust)});
const Template PlankLoss = TintedEffect<ColoredCrateLayerRemovedParticlePlayer>(
    "ColoredPlankLoss", {WoodChips(4, {}), WoodChips(5, {Wood}), Smoke(3, Dust)});
const Template SteelLoss = TintedEffect<ColoredCrateLayerRemovedParticlePlayer>(
    "ColoredSteelLoss", {WoodChips(3, {}), SteelChips(6, {Steel, White}), Sparkles(4, {White})});

}  // namespace

// The two outer layers list no sound tag; the last one does.
const ItemKind kinds::ColoredCrate{
    .Type = ItemType::ColoredCrate,
    .GoalPicture = "goals/color_crate",
    .Traits =
        {.Score = 500, .HurtByMatches = Matches::OwnColor, .Falls = false, .Tappable = false, .TakesShadow = true},
    .Layers = {{"items/color_crate_*_1", {AudioTag::ItemCrate1}, &Burst},
               {"items/color_crate_*_2", {}, &PlankLoss},
               {"items/color_crate_*_3", {}, &SteelLoss}},
    .Resources = {.Prefab = &ColoredCrateTemplate},
};

}  // namespace game
