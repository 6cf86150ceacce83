/*
 * Describes a three-layer obstacle that leaves a special item behind. Setup keeps the id of the
 * spawn group, and ExtractSubItem uses it to find that group in the level and ask it for a type,
 * so the content is not settled until then. The kind gives it no goal picture and a score of 0.
 */
#include "game/board/building/ItemFactory.h"
#include "game/board/falls/ItemGroup.h"
#include "game/items/Kinds.h"
#include "game/items/base/SpecialItem.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

/// Holds a special item, which its spawn group chooses when it breaks.
class BarrelItem : public LayeredItem {
public:
    void Setup(const ItemDescription& description) override;
    Item* ExtractSubItem() override;
    /// For fireworks it counts as one hit, and what the level needs comes first.
    int GetLayerCount() const override { return 1; }
    int GetFireworksPriority() const override { return 2; }

private:
    GroupId group = GroupId::None;
};

constexpr Color Wood = Color::Rgb(0xEFAA5C), DarkWood = Color::Rgb(0xC9783A), Steel = Color::Rgb(0xC9D6F2),
                Gold = Color::Rgb(0xFFD25A), Dust = Color::Rgb(0xFFE3BE);

const Template BarrelTemplate = LayeredItemTemplate<BarrelItem>("Barrel", kinds::Barrel);
const Template HoopLoss =
    Effect("BarrelHoopLoss", {WoodChips(5, {Wood, DarkWood}), Bars(4, {Steel, White}), Smoke(3, Dust)});
const Template Burst =
    Effect("BarrelBurst", {Flash(2.2f, 0.3f, Gold), Wave(1.8f, 0.3f, Gold), WoodChips(12, {Wood, DarkWood}),
                           Smoke(5, Dust), Sparkles(8, {White, Gold})});

}  // namespace

const ItemKind kinds::Barrel{
    .Type = ItemType::Barrel,
    .Traits = {.Score = 0, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Layers = {{"items/barrel_1", {AudioTag::ItemBarrelExplode}, &Burst},
               {"items/barrel_2", {AudioTag::ItemBarrelTransform}, &HoopLoss},
               {"items/barrel_3", {AudioTag::ItemBarrelTransform}, &HoopLoss}},
    .Resources = {.Prefab = &BarrelTemplate},
};

void BarrelItem::Setup(const ItemDescription& description)
{
    LayeredItem::Setup(description);
    // This id is the key into the level's CurrentItemGroups, so it has to match the one the group
    // is stored under.
    group = description.GroupId;
}

Item* BarrelItem::ExtractSubItem()
{
    // Three cases end with nullptr, and so without an item: the level has no such group, the group
    // answers None, or the factory makes nothing.
    auto found = CurrentLevel->CurrentItemGroups.find(group);
    if (found == CurrentLevel->CurrentItemGroups.end()) return nullptr;
    ItemType type = found->second->GetRandomBarrelItemType();
    if (type == ItemType::None) return nullptr;
    SpecialItem* special = ItemFactory::CreateSpecialItem(type, MatchType::None, GetObject().Position());
    if (!special) return nullptr;
    // Starts at half size and grows to full size in 0.4 seconds; OutBack overshoots a little
    // before it settles at 1.
    special->GetObject().SetLocalScale(0.5f);
    Tween::Scale(special->GetObject(), 1, 0.4f).SetEase(Ease::OutBack);
    special->StartAnimations();
    return special;
}

}  // namespace game
