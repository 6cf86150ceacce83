/*
 * Makes a light bulb of two layers: losing the first lights it, losing the second bursts it. The
 * template hangs a glowing halo on the bulb's shape and leaves it disabled until
 * DecreaseLayerCount enables it. ChangeSorting takes the halo along, as it is a sprite of its own.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

/// The first hit switches it on, the second bursts it.
class LightBulbItem : public LayeredItem {
public:
    Ref<SpriteRenderer> Halo;  ///< set by the template

    void ChangeSorting(Sorting sorting) override;

protected:
    void DecreaseLayerCount() override;
};

constexpr Color Light = Color::Rgb(0xFFE873), Glass = Color::Rgb(0xE6EEFF);

const Template LightBulbTemplate("LightBulb", [](Object& object) {
    auto& bulb = object.Add<LightBulbItem>();
    Object& shape = AddShape(bulb);
    AddShadow(bulb);
    Object& halo = Object::Create("Halo", &shape);
    halo.SetLocalPosition({0, 0.12f});
    halo.SetLocalScale(1.5f);
    bulb.Halo = halo.Add<SpriteRenderer>(Sprites::Get("effects/glow"), Layer::Mechanics);
    bulb.Halo->color = Light.WithAlpha(0.3f);
    // Additive drawing lets the glow brighten what lies beneath instead of covering it.
    bulb.Halo->effect.additive = 1;
    // The bulb starts unlit, so the halo has to be off in the template.
    bulb.Halo->SetEnabled(false);
});
const Template SwitchedOn =
    Effect("LightBulbOn", {Flash(2.4f, 0.35f, Light), Wave(1.9f, 0.3f, Light), Sparkles(7, {White, Light})});
const Template Burst = Effect(
    "LightBulbBurst", {Flash(2.4f, 0.25f, White), GlassChips(12, {Glass, White, Light}), Sparkles(9, {White, Light})});

}  // namespace

// The lit bulb is listed first though it is seen last: the first hit takes `items/lightbulb_off`
// and plays SwitchedOn, the second takes `items/lightbulb_on` and plays Burst.
const ItemKind kinds::LightBulb{
    .Type = ItemType::LightBulb,
    .GoalPicture = "goals/lightbulb_on",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Layers = {{"items/lightbulb_on", {AudioTag::ItemLightbulb2}, &Burst},
               {"items/lightbulb_off", {AudioTag::ItemLightbulb1}, &SwitchedOn}},
    .Resources = {.Prefab = &LightBulbTemplate},
};

void LightBulbItem::ChangeSorting(Sorting sorting)
{
    LayeredItem::ChangeSorting(sorting);
    // Two above the order given to the bulb, which keeps the glow in front of it wherever the bulb
    // is moved.
    sorting.ApplyTo(*Halo, 2);
}

void LightBulbItem::DecreaseLayerCount()
{
    LayeredItem::DecreaseLayerCount();
    Halo->SetEnabled(true);
}

}  // namespace game
