/*
 * Describes a two-layer obstacle whose rule for neighbouring groups changes with the layer that is
 * left. LayerCount counts down to 1, so the pouch is the first entry of the kind and bursts with
 * Coins, while the outer vase is the second and breaks with Shards.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

/// Groups of its colour break it; the pouch that was in it gives way to any.
class VaseItem : public LayeredItem {
public:
    // With two layers left, a group has to match the colour of the vase; at LayerCount 1 the
    // colour is not looked at.
    bool CanExplodeDueToExplodeInNeigbour(MatchType by) const override { return LayerCount == 1 || by == color; }

protected:
    void DecreaseLayerCount() override;
};

constexpr float SecondsInFront = 0.46f;
constexpr Color Cloth = Color::Rgb(0xD6A970), Gold = Color::Rgb(0xFFC928), PaleGold = Color::Rgb(0xFFF3A8);

const Template VaseTemplate = LayeredItemTemplate<VaseItem>("Vase", kinds::Vase);
const Template Shards = TintedEffect<VaseTransformParticlePlayer>(
    "VaseShards", {Flash(1.6f, 0.2f, White), GlassChips(14, {}), Chips(3, {Gold}), Smoke(3, Color::Rgb(0xFFE3BE))});
const Template Coins =
    Effect("VaseCoins", {Flash(1.6f, 0.2f, PaleGold), Chips(9, {Gold, PaleGold}, {"effects/coin_spark"}),
                         Chips(6, {Cloth}), Sparkles(7, {White, PaleGold})});

}  // namespace

const ItemKind kinds::Vase{
    .Type = ItemType::Vase,
    .GoalPicture = "goals/vase",
    .Traits = {.Score = 500, .HurtByMatches = Matches::OwnColor, .Tappable = false, .CastsShadow = true},
    .Layers = {{"items/vase_pouch", {AudioTag::VaseExpllode}, &Coins},
               {"items/vase_*", {AudioTag::VaseTransform}, &Shards}},
    .Resources = {.Prefab = &VaseTemplate},
};

void VaseItem::DecreaseLayerCount()
{
    LayeredItem::DecreaseLayerCount();
    // Raised by 249 above its present order for 0.46 seconds, so an order of 50 becomes 299 for
    // that time.
    StayInFront(GetSorting().Order + 249, SecondsInFront);
}

}  // namespace game
