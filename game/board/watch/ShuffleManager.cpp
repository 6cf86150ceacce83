/*
 * Picks a colour that at least two movable items share and two touching cells to seat it in, then
 * sends the other items to the cells left over. All checks come before the first animation. Items
 * and cells are separate lists that must shrink together, because the rest are matched by index.
 * The light and the return of the hints are timed on the current attempt.
 */
#include "game/board/watch/ShuffleManager.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/board/grid/MorvexGrid.h"
#include "game/board/level/Level.h"
#include "game/board/watch/HintManager.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"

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

MatchType ColorOf(const ShuffleItem& item)
{
    return item.CurrentItem->GetMatchType();
}

/// Those that more than one of the items has, in the order of appearance.
std::vector<MatchType> ColorsOfPairs(const std::vector<ShuffleItem>& items)
{
    // Items A, B, A, None, None first give A and B; then B goes, because only one item has it.
    // None is skipped, so two such items never count as a pair.
    std::vector<MatchType> colors;
    for (const ShuffleItem& item : items)
        if (ColorOf(item) != MatchType::None && std::ranges::find(colors, ColorOf(item)) == colors.end())
            colors.push_back(ColorOf(item));
    std::erase_if(colors, [&](MatchType color) { return std::ranges::count(items, color, ColorOf) < 2; });
    return colors;
}

/// Two touching cells whose items may move; the first is null when there are none.
std::pair<Cell*, Cell*> FindPair(const std::vector<Cell*>& cells)
{
    // The caller has put these cells through CanMove already, so only the neighbour is tested.
    // They come shuffled, which makes the pair's place random.
    for (Cell* cell : cells)
        for (Cell* neighbour : cell->GetCachedNeigbours(false))
            if (CanMove(*neighbour)) return {cell, neighbour};
    return {};
}

/// Where the items meet on their way, and when they are down.
void PlayLight(const MorvexGrid& grid)
{
    constexpr float Meet = 0.7f, Land = 1.3f, Reach = 8;
    const Vec3 middle =
        (grid.At(0, 0)->GetFrozenPosition() + grid.At(grid.Width - 1, grid.Height - 1)->GetFrozenPosition()) * 0.5f;
    Attempt* attempt = grid.CurrentLevel->Attempt.Get();
    Tween::After(Meet, [middle] { ParticlePool::PlayParticle(ParticlePool::ComboCreationParticle, middle); }, attempt);
    Tween::After(Land, [middle] { Impact::Play(middle, Reach, 0.05f); }, attempt);
}

}  // namespace

bool ShuffleManager::TryShuffle(MorvexGrid& grid)
{
    std::vector<Cell*> cells;
    std::vector<ShuffleItem> items;
    for (Cell* cell : grid.WalkOnExistings()) {
        if (!CanMove(*cell)) continue;
        cells.push_back(cell);
        items.push_back({cell->CurrentItem(), cell});
    }
    std::vector<MatchType> colors = ColorsOfPairs(items);
    if (colors.empty()) return false;
    MatchType color = colors[Random::Range(0, int(colors.size()))];
    Random::Shuffle(cells);
    auto pair = FindPair(cells);
    if (!pair.first) return false;

    for (Cell* target : {pair.first, pair.second}) {
        auto item = std::find_if(items.rbegin(), items.rend(), [&](auto& entry) { return ColorOf(entry) == color; });
        item->CurrentItem->DoShuffleAnimation(*target, *item->OldReference);
        // The search succeeds in both rounds, since the colour had two items or more and the first
        // round takes one. std::next(item).base() is the forward iterator to the found item, which
        // erase needs.
        items.erase(std::next(item).base());
        std::erase(cells, target);
    }
    Random::Shuffle(items);
    int count = int(items.size());
    // If item 2 drew its own old cell, it swaps with item 1, which then gets a cell that can't be
    // its own old one. Index 0 swaps with 1 instead, so at least two items are needed.
    for (int i = 0; i < count && count > 1; ++i)  // as few as possible stay where they were
        if (items[i].OldReference == cells[i]) std::swap(cells[i], cells[i == 0 ? 1 : i - 1]);
    for (int i = 0; i < count; ++i)
        items[i].CurrentItem->DoShuffleAnimation(*cells[i], *items[i].OldReference);

    PlayLight(grid);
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
