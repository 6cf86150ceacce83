/*
 * Describes a crate with a single layer that does not fall and scores 1000. It uses the plain
 * layered item, so its traits and its one layer hold the rules.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

constexpr Color Steel = Color::Rgb(0xC9D6F2), DarkSteel = Color::Rgb(0x6E80B2), Spark = Color::Rgb(0xFFD25A);

// The kind below points back at this template, so the two refer to each other.
const Template MetalCrateTemplate = LayeredItemTemplate("MetalCrate", kinds::MetalCrate);
const Template Burst =
    Effect("MetalCrateBurst", {Flash(1.8f, 0.2f, White), Wave(1.8f, 0.3f, Steel),
                               SteelChips(11, {Steel, DarkSteel, White}), Sparkles(10, {Spark, White})});

}  // namespace

/// Only blasts break it.
const ItemKind kinds::MetalCrate{
    .Type = ItemType::MetalCrate,
    .GoalPicture = "goals/metal_crate",
    .Traits = {.Score = 1000, .Falls = false, .TakesShadow = true},
    .Layers = {{"items/metal_crate", {AudioTag::ItemMetalCrate}, &Burst}},
    .Resources = {.Prefab = &MetalCrateTemplate},
};

}  // namespace game
