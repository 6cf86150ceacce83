/*
 * Drives the falling of the board. An update first moves the pictures already under way, then lets
 * items drop by one cell, then refills the filling cells. Items change their cell at once and
 * their pictures follow through `FallAnimation`. Four counts, raised by holds, tell other code
 * what is still going on; the blockers among them stop new drops and refills but not the pictures
 * in flight.
 */
#include "game/board/falls/FallManager.h"

#include <algorithm>

#include "engine/core/Guarded.h"
#include "game/board/falls/FallAnimation.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/look/ColumnEdge.h"
#include "game/items/base/Item.h"

namespace game {

namespace {

/// Of a column in a turn: several times what one needs. Ducks or bombs alone make room for the next: they would fall
/// for ever.
constexpr int MostRefills = 60;

}  // namespace

Hold FallManager::CountFall()
{
    return InstanceOrNull() ? Instance().falls.Take() : Hold();
}
Hold FallManager::MechanicAnimation()
{
    return InstanceOrNull() ? Instance().mechanics.Take() : Hold();
}
Hold FallManager::StatAnimation()
{
    return InstanceOrNull() ? Instance().statistics.Take() : Hold();
}
Hold FallManager::BlockFalls()
{
    return InstanceOrNull() ? Instance().blockers.Take() : Hold();
}

bool FallManager::AreThereFallingItems()
{
    return InstanceOrNull() && Instance().falls;
}
bool FallManager::AreThereMechanicAnimations()
{
    return InstanceOrNull() && Instance().mechanics;
}
bool FallManager::AreFallsBlocked()
{
    return InstanceOrNull() && Instance().blockers;
}

bool FallManager::AreThereActiveAnimations()
{
    FallManager* manager = InstanceOrNull();
    // Blocked falls are left out: they hold the board still but are no animation themselves.
    return manager && (manager->falls || manager->mechanics || manager->statistics);
}

void FallManager::StartRunning()
{
    if (FallManager* manager = InstanceOrNull()) manager->started = true;
}

void FallManager::SceneReloadedSetups(Level& newLevel)
{
    level = &newLevel;
    validCells = level->CurrentGrid->WalkOnExistings();
    for (Cell* cell : validCells)
        if (cell->IsFilling) fillingCells.push_back(cell);
    SetFallPoint();
}

void FallManager::FirstFrame()
{
    // Measured once more, as the reference object or the cells may stand elsewhere by the first
    // frame.
    SetFallPoint();
}

void FallManager::SetFallPoint()
{
    const Ref<Object>& reference = LevelBuilder::Instance().FallReference;
    if (!reference) return;
    fallPointY = reference->Position().y;
    if (fillingCells.empty()) return;
    float highest = -1e9f;
    for (const Cell* cell : fillingCells)
        highest = std::max(highest, cell->GetFrozenPosition().y);
    // New items start one unit above the highest filling cell, but not above the reference. With
    // the reference at 8, a highest cell at 5 gives 6, and one at 9 gives 8.
    fallPointY = std::min(fallPointY, highest + 1);
}

void FallManager::LetMove(FallAnimation& fall)
{
    if (!InstanceOrNull()) return;
    auto& moving = Instance().moving;
    // One that lands and falls on at once is still there.
    if (std::ranges::find(moving, &fall, &LifeRef<FallAnimation>::Get) == moving.end()) moving.push_back(fall);
}

void FallManager::MoveFalling()
{
    // By index, because a landing can start another fall, and `LetMove` may then add to the list
    // during the loop.
    for (std::size_t i = 0; i < moving.size(); ++i)
        if (FallAnimation* fall = moving[i].Get(); fall && fall->IsRunning()) Guarded("fall", [fall] { fall->Move(); });
    std::erase_if(moving, [](const auto& fall) { return !fall || !fall->IsFalling(); });
}

void FallManager::Update()
{
    MoveFalling();
    // Pictures have moved by now even when falls are blocked, so falls already begun still end and
    // release their counts.
    if (!started || !level || blockers) return;
    // Drops go before refills, so a filling cell that has just been left gets its new item in the
    // same frame.
    Fall();
    Refill();
}

void FallManager::Fall()
{
    // From the bottom up: a whole stack above a gap moves in one frame.
    for (Cell* cell : validCells) {
        // The target was visited before this cell, so an item drops one cell a frame at most; the
        // next drop only lengthens its running animation.
        Cell* target = cell->FirstExistingBottomCell.Get();
        if (!target || target->HasItem() || !target->CanItemsFallInside()) continue;
        if (!cell->HasItem() || !cell->CanItemFallFromThisCell()) continue;
        Item* item = cell->CurrentItem();
        cell->UpdateFall(target);
        item->IsFalling = true;
        item->AppendFallAnimation(*target);
        item->SetCurrentCell(target);
    }
}

void FallManager::Refill()
{
    // The exchange stores the new turn and gives back the old one, so the counts of all columns
    // restart when the turn changes.
    if (std::exchange(refilledTurn, level->TurnNo()) != level->TurnNo()) refills = {};
    for (Cell* cell : fillingCells) {
        int& refilled = refills[std::size_t(cell->X)];
        if (cell->HasItem() || !cell->CanItemsFallInside() || refilled >= MostRefills) continue;
        Item* item = cell->CreateRefillItem();
        // No item, or one already recycled, leaves the cell empty and does not count; the cell is
        // tried again in the next update.
        if (!item || item->ReCycled) continue;
        ++refilled;
        item->SetCurrentCell(cell);
        item->FilledNewly = true;
        Vec3 start = cell->GetFrozenPosition();
        start.y = fallPointY;
        // New items of one column arrive stacked.
        Cell* below = cell->FirstExistingBottomCell.Get();
        if (Item* ahead = below ? below->CurrentItem() : nullptr;
            ahead && ahead->IsFalling && ahead->FilledNewly && ahead->CurrentFallAnimation()) {
            float height = ahead->GetObject().Position().y;
            // With a fall point of 8, an item ahead at 7.9 has hardly left, so the new one starts
            // at 8.9; if it is already at 7.5, the new one starts at 8.
            if (height > fallPointY - 0.2f) start.y = height + 1;
        }
        item->GetObject().SetPosition(start);
        // Newly filled items are hidden above the column's edge; landing or leaving the board
        // undoes it, as long as `FilledNewly` is still set.
        ColumnEdge::HideAbove(*item, true);
        item->IsFalling = true;
        item->AppendFallAnimation(*cell);
    }
}

}  // namespace game
