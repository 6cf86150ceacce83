#pragma once
#include <set>
#include <vector>

#include "game/levelfile/LevelMetaData.h"
#include "game/levelfile/rules/BarrelWeights.h"
#include "game/levelfile/rules/GroupCondition.h"
#include "game/levelfile/rules/ItemDescription.h"

namespace game {

class Level;

/// A spawn group of the level: decides what it fills the board with, and when it may.
class ItemGroup {
public:
    ItemGroup(const GroupMetaData& data, GroupId id);

    const game::GroupId GroupId;
    const int Ratio;  ///< its weight among the groups of a refill cell
    const bool UseForDrop;
    const std::vector<int> DropPosList;  ///< columns; empty for all
    const int DropInterval;              ///< above 0: drops after that many explosions
    const int GeneratePerTurn;           ///< 0: no limit
    bool IsIntervalGroup() const { return DropInterval > 0; }
    bool HasAvailableItemTypes() const { return !entries.empty(); }

    /// What to drop next; not `Ready` when the group may not drop now.
    ItemDescription GetItemDescription(const Level& level);
    ItemType GetRandomItemType() const;
    /// A tile for the board as it is built; `None` for an empty group.
    TiledEditorId GetRandomTiledId() const;
    /// True, and the interval begins anew, when more than that many items have exploded since the last time.
    bool IsIntervalCompleted(int explodedItems);
    void StopItemGeneration(ItemType type);
    ItemType GetRandomBarrelItemType() const;

private:
    struct Entry {
        ItemDescription Description;
        int Weight;
    };
    bool CanFall(const Level& level);
    const ItemDescription* Draw() const;
    TiledEditorId DrawVariant(TiledEditorId first, TiledEditorId last) const;
    void CountWeights();

    std::vector<Entry> entries;
    std::vector<int> sums;
    std::vector<TiledEditorId> tiles;  // of the file, stopped types included
    std::vector<int> tileSums;
    std::vector<GroupCondition> conditions;
    std::vector<BarrelContent> barrels;
    std::vector<int> barrelSums;
    std::set<ItemType> stopped;
    int currentTurn = 0, generatedThisTurn = 0, lastSuccessInterval = 0;
};

}  // namespace game
