/*
 * Describes a jar that can fall while it is whole and, once broken, leaves honey that stays put
 * and has to be hit again. LayerCount above 1 means the jar, so the kind lists the honey first and
 * the jar second.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

/// A jar that falls, until the first hit breaks it: the honey sticks where it is.
class HoneyItem : public LayeredItem {
public:
    bool CanFall() const override { return LayerCount > 1; }

protected:
    void DecreaseLayerCount() override;
};

constexpr float SecondsInFront = 0.4f;
constexpr Color Honey = Color::Rgb(0xFFB81F), DarkHoney = Color::Rgb(0xE06A00), Glass = Color::Rgb(0xFFF3D0),
                Lid = Color::Rgb(0xFF6B7C);

/// They fly low.
Emitter Drops(int count)
{
    Emitter drops = Blobs(count, {Honey, Honey, DarkHoney});
    drops.Speed = {1.5f, 3.5f};
    return drops;
}

const Template HoneyTemplate = LayeredItemTemplate<HoneyItem>("Honey", kinds::Honey);
const Template JarBreaks =
    Effect("HoneyJarBreaks", {Flash(1.6f, 0.2f, White), GlassChips(8, {Glass, Lid, White}), Drops(9)});
const Template Burst = Effect("HoneyBurst", {Flash(1.7f, 0.2f, Glass), Wave(1.7f, 0.3f, Honey),
                                             Chips(9, {Honey, DarkHoney}), Drops(8), Sparkles(4, {White})});

}  // namespace

const ItemKind kinds::Honey{
    .Type = ItemType::Honey,
    .GoalPicture = "goals/honey_jar",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .CastsShadow = true, .TakesShadow = true},
    .Layers = {{"items/honey_cube", {AudioTag::ItemHoney2}, &Burst},
               {"items/honey_jar", {AudioTag::ItemHoney1}, &JarBreaks}},
    .Resources = {.Prefab = &HoneyTemplate},
};

void HoneyItem::DecreaseLayerCount()
{
    LayeredItem::DecreaseLayerCount();
    Cell* cell = CurrentCell();
    // The order comes from the row alone: 1310 at Y 0, 1230 at Y 8. It must therefore still be in
    // a cell here.
    StayInFront(1310 - 10 * cell->Y, SecondsInFront);
    // Lasts as long as it stays in front, so the wobble does not go on after the raised order has
    // ended.
    Tween::PunchScale(*RelativeContainer, {0.18f, -0.22f}, SecondsInFront, 4);
}

}  // namespace game
