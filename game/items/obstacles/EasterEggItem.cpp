#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/falls/ItemGroup.h"
#include "game/core/logging/LogManager.h"
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

/// The first hit gives it a colour: that of the group beside it, or else one of the level's. Then only groups of that
/// colour break it.
class EasterEggItem : public LayeredItem {
public:
    bool CanExplodeDueToExplodeInNeigbour(MatchType by) const override;
    void InformToBeExplodedByMatch(MatchType by) override;
    void RemoveAllLayers() override;

protected:
    void DecreaseLayerCount() override;

private:
    MatchType DrawColor() const;
};

const Template EasterEggTemplate = LayeredItemTemplate<EasterEggItem>("EasterEgg", kinds::EasterEgg);
const Template Painted = TintedEffect<EasterEggExplosionParticle>(
    "EasterEggPainted", {Flash(2, 0.3f, White), Wave(1.9f, 0.3f, White), Smoke(6, White), Sparkles(10, {})});
const Template Burst = TintedEffect<EasterEggExplosionParticle>(
    "EasterEggBurst", {Flash(1.6f, 0.2f, White), Chips(14, {}), Chips(4, {White}), Sparkles(5, {White})});

}  // namespace

const ItemKind kinds::EasterEgg{
    .Type = ItemType::EasterEgg,
    .GoalPicture = "items/egg",
    .GoalPictureScale = 1.15f,
    .Traits = {.Score = 500, .CastsShadow = true},
    .Layers = {{"items/egg_*", {AudioTag::EasterEggExplode}, &Burst},
               {"items/egg", {AudioTag::EasterEggTransform}, &Painted}},
    .Resources = {.Prefab = &EasterEggTemplate},
};

bool EasterEggItem::CanExplodeDueToExplodeInNeigbour(MatchType by) const
{
    return color == MatchType::None || color == by;
}

void EasterEggItem::InformToBeExplodedByMatch(MatchType by)
{
    if (color == MatchType::None && LatestExplode != Clock::Frame()) color = by;
}

void EasterEggItem::DecreaseLayerCount()
{
    if (color == MatchType::None) color = DrawColor();
    LayeredItem::DecreaseLayerCount();
}

void EasterEggItem::RemoveAllLayers()
{
    LayeredItem::RemoveAllLayers();
    if (color == MatchType::None) color = MatchType(Random::Range(0, MatchColorCount));
}

MatchType EasterEggItem::DrawColor() const
{
    auto group = CurrentLevel->CurrentItemGroups.find(GroupId::Group1);
    if (group == CurrentLevel->CurrentItemGroups.end()) {
        LogManager::Error(LogTags::EasterEgg, "Can not find a match from Group!");
        return MatchType::Blue;
    }
    MatchType drawn = TiledToItemType::AsMatchType(group->second->GetRandomItemType());
    if (drawn != MatchType::None) return drawn;
    const auto& inPlay = CurrentLevel->MatchTypes;  // the group drops other pieces, too
    return inPlay.empty() ? MatchType::Blue : *std::next(inPlay.begin(), Random::Range(0, int(inPlay.size())));
}

}  // namespace game
