/*
 * Draws items at random from a weighted group of the level's data, as long as its conditions and
 * its limit for the turn allow. The constructor builds two views of the same data: `entries` with
 * `sums`, which shrink when a type is stopped, and `tiles` with `tileSums`, which keep their first
 * state. The weights of each draw must match its list index by index. `GetItemDescription` is the
 * draw that counts towards the limit; the other draws neither check nor change it.
 */
#include "game/board/falls/ItemGroup.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/board/falls/Statistics.h"
#include "game/board/level/Level.h"
#include "game/core/TextParts.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace game {

ItemGroup::ItemGroup(const GroupMetaData& data, game::GroupId id)
    : GroupId(id),
      Ratio(data.Ratio),
      UseForDrop(data.UseForDrop == 1),
      DropPosList(data.DropPosList.begin(), data.DropPosList.end()),
      DropInterval(data.DropInterval),
      GeneratePerTurn(data.GeneratePerTurn),
      barrels(ReadBarrelWeights(data.BarrelWeights))
{
    for (const TiledObjectMetaData& item : data.Items) {
        auto tile = TiledEditorId(item.Id);
        ItemType type = TiledToItemType::AsItemType(tile);
        ItemResourcesManager::InitItem(type);
        // A ratio of 0 or less counts as 1, so every listed item can be drawn.
        entries.push_back({{type, tile, std::make_shared<ItemProperties>(item.Properties)}, std::max(1, item.Ratio)});
        tiles.push_back(tile);
    }
    CountWeights();
    // A copy, as `sums` is computed again when a type is stopped, while `tiles` keeps its length.
    tileSums = sums;
    for (const MapFieldEntry& entry : data.Conditions) {
        if (auto condition = GroupCondition::Create(entry))
            conditions.push_back(*condition);
        else
            LogManager::Error(LogTags::ItemGroup, "Cannot create condition. Unknown condition: {0}",
                              LowerCase(entry.key));
    }
    for (const BarrelContent& content : barrels)
        barrelSums.push_back(content.Weight);
    Statistics::ConvertToWeightedArray(barrelSums);
}

void ItemGroup::CountWeights()
{
    sums.clear();
    for (const Entry& entry : entries)
        sums.push_back(entry.Weight);
    Statistics::ConvertToWeightedArray(sums);
}

bool ItemGroup::CanFall(const Level& level)
{
    if (entries.empty()) return false;
    // The count restarts with the first question in a new turn, which is why asking can change the
    // group.
    if (currentTurn != level.TurnNo()) {
        currentTurn = level.TurnNo();
        generatedThisTurn = 0;
    }
    for (const GroupCondition& condition : conditions)
        if (!condition.IsMet(level.ItemCounts[int(condition.Counted)])) return false;
    // A limit of 0 means none. With a limit of 2, the third request in a turn gets an empty
    // description.
    return GeneratePerTurn == 0 || generatedThisTurn < GeneratePerTurn;
}

// The pointer leads into `entries` and does not outlive a call of `StopItemGeneration` that
// removes something.
const ItemDescription* ItemGroup::Draw() const
{
    int index = Statistics::GetRandomWeightedIndex(sums);
    return index < 0 ? nullptr : &entries[index].Description;
}

TiledEditorId ItemGroup::DrawVariant(TiledEditorId first, TiledEditorId last) const
{
    std::vector<TiledEditorId> variants;
    // Weights play no part here, but repeated tiles do: with Duck2 listed twice and Duck4 once,
    // Duck2 comes in two of three draws.
    for (TiledEditorId tile : tiles)
        if (tile >= first && tile <= last) variants.push_back(tile);
    return variants.empty() ? TiledEditorId::None : variants[Random::Range(0, int(variants.size()))];
}

ItemDescription ItemGroup::GetItemDescription(const Level& level)
{
    if (!CanFall(level)) return {};
    const ItemDescription* drawn = Draw();
    if (!drawn) return {};
    TiledEditorId tile = TiledEditorId::None;
    switch (drawn->ItemType) {
        case ItemType::ColoredBalloon:
            // The type was drawn by weight; its colour is drawn anew among all the balloons that
            // the group lists.
            tile = DrawVariant(TiledEditorId::ColoredBalloon1, TiledEditorId::ColoredBalloon6);
            break;
        case ItemType::Duck:
            tile = DrawVariant(TiledEditorId::Duck1, TiledEditorId::Duck5);
            break;
        // Their variant is the tile itself: a rocket without its tile would be no rocket at all.
        case ItemType::DiscoBall:
        case ItemType::Vase:
        case ItemType::Rocket:
            tile = drawn->TiledEditorId;
            break;
        default:
            break;
    }
    // Counted only here, so a request that ends without an item does not use up the turn's limit.
    ++generatedThisTurn;
    return {drawn->ItemType, tile, drawn->Properties, GroupId};
}

ItemType ItemGroup::GetRandomItemType() const
{
    const ItemDescription* drawn = Draw();
    return drawn ? drawn->ItemType : ItemType::None;
}

TiledEditorId ItemGroup::GetRandomTiledId() const
{
    int index = Statistics::GetRandomWeightedIndex(tileSums);
    return index < 0 ? TiledEditorId::None : tiles[index];
}

bool ItemGroup::IsIntervalCompleted(int explodedItems)
{
    // More than the interval has to pass: with an interval of 10 and the last success at 20, 30 is
    // too few and 31 is enough. The next one then counts from 31, so a true answer is given once
    // and must be used.
    if (!IsIntervalGroup() || explodedItems - lastSuccessInterval <= DropInterval) return false;
    lastSuccessInterval = explodedItems;
    return true;
}

void ItemGroup::StopItemGeneration(ItemType type)
{
    // Stopping a type a second time changes nothing. The weights are computed again after the
    // removal, because an index drawn from the old ones could point at another entry or past the
    // end.
    if (!stopped.insert(type).second) return;
    std::erase_if(entries, [type](const Entry& entry) { return entry.Description.ItemType == type; });
    CountWeights();
}

ItemType ItemGroup::GetRandomBarrelItemType() const
{
    int index = Statistics::GetRandomWeightedIndex(barrelSums);
    return index < 0 ? ItemType::None : barrels[index].Type;
}

}  // namespace game
