/*
 * Describes a two-layer obstacle that a blast cracks and a further hit breaks. A blast is to
 * report itself through InformToBeExplodedBySpecialItem first, which keeps the delay and the
 * direction; TryExplode then takes the outer layer, and DecreaseLayerCount uses what was kept.
 * Crack changes the picture, at once or after the delay.
 */
#include "game/core/PerStart.h"
#include "game/items/Kinds.h"
#include "game/items/base/SpecialItem.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

/// Only a blast cracks it; then any group beside it will do. Two blasts of one frame are two hits.
class CoconutItem : public LayeredItem {
public:
    bool CanExplodeDueToExplodeInNeigbour(MatchType color) const override;
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    bool TryExplode(bool forceSameFrame) override;

protected:
    void DecreaseLayerCount() override;

private:
    void Crack();

    float crackDelay = 0;  // until the blast is seen to reach it
    bool hitFromAbove = false;
};

constexpr float SecondsInFront = 0.67f;
constexpr Color Husk = Color::Rgb(0xA5622F), DarkHusk = Color::Rgb(0x6A3413), Milk = Color::Rgb(0xF4F7FF);

const Template CoconutTemplate = LayeredItemTemplate<CoconutItem>("Coconut", kinds::Coconut);
const Template Cracked = Effect("CoconutCracked", {Flash(1.5f, 0.15f, White), Chips(10, {Husk, DarkHusk}),
                                                   Chips(5, {Milk}), Smoke(3, Color::Rgb(0xE8C9A4))});
const Template Burst = Effect(
    "CoconutBurst", {Flash(1.7f, 0.2f, White), Wave(1.7f, 0.3f, Milk), Chips(10, {Husk, Milk}), Smoke(6, Milk, 0.7f)});

// Gives the seconds between the hit and the visible crack. A null by is a hit without a special
// item, and there the direction tells which tool it was.
float CrackDelay(const SpecialItem* by, Direction comingFrom)
{
    if (by) {
        ItemType type = by->GetItemType();
        if (type == ItemType::DoubleDiscoBall) return 0.17f;
        return type == ItemType::Bomb || type == ItemType::Rocket ? 0.08f : 0;
    }
    if (comingFrom == Direction::Left) return 0.17f;  // the boxing glove
    if (comingFrom == Direction::Up) return 0.15f;    // the anvil
    return 0;
}

}  // namespace

const ItemKind kinds::Coconut{
    .Type = ItemType::Coconut,
    .GoalPicture = "goals/coconut",
    .Traits = {.Score = 1000, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Layers = {{"items/coconut_cracked", {AudioTag::CoconutExplode}, &Burst},
               {"items/coconut", {AudioTag::CoconutTransform}, &Cracked}},
    .Resources = {.Prefab = &CoconutTemplate},
};

bool CoconutItem::CanExplodeDueToExplodeInNeigbour(MatchType by) const
{
    return LayerCount == 1 && LayeredItem::CanExplodeDueToExplodeInNeigbour(by);
}

void CoconutItem::InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom)
{
    crackDelay = CrackDelay(by, comingFrom);
    // A rocket counts as falling on it from either vertical direction, a hit without a special
    // item from Up alone. A bomb does not count, whatever its direction.
    bool fallsOnIt = !by || by->GetItemType() == ItemType::Rocket;
    hitFromAbove = fallsOnIt && (comingFrom == Direction::Up || (by && comingFrom == Direction::Down));
}

bool CoconutItem::TryExplode(bool)
{
    // With two layers the first blast takes one and answers false; a second blast in the same
    // frame finds LayerCount 1 and answers true.
    if (LayerCount <= 1) return true;
    DecreaseLayerCount();
    return false;
}

void CoconutItem::DecreaseLayerCount()
{
    // Sound and effect belong to the layer being lost, so they come before the count drops. The
    // count does not wait for the delayed picture, so that a second hit sees it.
    PlaySoundOfLayer();
    PlayEffectOfLayer();
    --LayerCount;
    if (crackDelay <= 0) return Crack();
    Tween::After(crackDelay, [self = LifeRef<CoconutItem>(this)] { self->Crack(); }, this);
}

void CoconutItem::Crack()
{
    UncoverLayer();
    StayInFront(GetSorting().Order + 100, SecondsInFront);
    Object& shape = *RelativeContainer;
    if (hitFromAbove) {
        Tween::PunchScale(shape, {0.15f, -0.25f}, 0.4f, 4);
        return;
    }
    static PerStart<int> cracked = 0;  // they don't all rock alike
    static constexpr float Rocks[] = {14, -10, 18, -16, 10};
    // Runs 14, -10, 18, -16, 10 and then 14 again; coconuts hit from above do not use up a step.
    Rock(shape, Rocks[cracked++ % std::size(Rocks)], 0.12f);
}

}  // namespace game
