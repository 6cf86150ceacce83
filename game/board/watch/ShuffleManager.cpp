#include "game/board/watch/ShuffleManager.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/board/falls/FallManager.h"
#include "game/board/grid/MorvexGrid.h"
#include "game/board/level/Level.h"
#include "game/board/watch/HintManager.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"

namespace game {

namespace {

constexpr float HintsBackAfter = 0.8f;

struct ShuffleItem {
    Item* CurrentItem;
    Cell* OldReference;
};

bool CanMove(const Cell& cell)
{
    return !cell.HasCellItem() && cell.HasItem() && cell.CurrentItem()->CanShuffle();
}

/// Two touching cells whose items may move; the first is null when there are none.
std::pair<Cell*, Cell*> FindPair(const std::vector<Cell*>& cells)
{
    for (Cell* cell : cells)
        for (Cell* neighbour : cell->GetCachedNeigbours(false))
            if (CanMove(*neighbour)) return {cell, neighbour};
    return {};
}

}  // namespace

bool ShuffleManager::TryShuffle(MorvexGrid& grid)
{
    std::vector<Cell*> cells;
    std::vector<ShuffleItem> items;
    std::vector<std::pair<MatchType, int>> colors;  // in the order of appearance
    for (Cell* cell : grid.WalkOnExistings()) {
        if (!CanMove(*cell)) continue;
        cells.push_back(cell);
        items.push_back({cell->CurrentItem(), cell});
        MatchType color = cell->CurrentItem()->GetMatchType();
        if (color == MatchType::None) continue;
        auto known = std::find_if(colors.begin(), colors.end(), [&](auto& entry) { return entry.first == color; });
        if (known == colors.end())
            colors.push_back({color, 1});
        else
            ++known->second;
    }
    std::erase_if(colors, [](auto& entry) { return entry.second < 2; });
    if (colors.empty()) return false;
    MatchType color = colors[Random::Range(0, int(colors.size()))].first;
    Random::Shuffle(cells);
    auto pair = FindPair(cells);
    if (!pair.first) return false;

    for (Cell* target : {pair.first, pair.second}) {
        auto item = std::find_if(items.rbegin(), items.rend(),
                                 [&](auto& entry) { return entry.CurrentItem->GetMatchType() == color; });
        item->CurrentItem->DoShuffleAnimation(*target, *item->OldReference);
        items.erase(std::next(item).base());
        std::erase(cells, target);
    }
    Random::Shuffle(items);
    int count = int(items.size());
    for (int i = 0; i < count && count > 1; ++i)  // as few as possible stay where they were
        if (items[i].OldReference == cells[i]) std::swap(cells[i], cells[i == 0 ? 1 : i - 1]);
    for (int i = 0; i < count; ++i)
        items[i].CurrentItem->DoShuffleAnimation(*cells[i], *items[i].OldReference);

    Tween::After(
        HintsBackAfter,
        [] {
            if (HintManager* hints = HintManager::InstanceOrNull()) hints->EnableHints();
        },
        grid.CurrentLevel->Attempt.Get());
    LogManager::Debug(LogTags::ShuffleManager, "Shuffle completed.");
    return true;
}

}  // namespace game
