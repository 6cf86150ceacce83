/*
 * Throws new pieces onto the board. A hit starts a routine that waits a frame, counts the hit,
 * reserves random cells and hands them to the throw animation of the derived class. The count on
 * the grid goes up for each target when it is chosen and down again when its piece lands, so that
 * pieces in flight are counted, too.
 */
#include "game/items/mechanics/sending/GeneratorBasedItem.h"

#include "game/board/falls/FallManager.h"
#include "game/items/base/ItemResourcesManager.h"

namespace game {

void GeneratorBasedItem::AfterPoolInit()
{
    EmitterItem::AfterPoolInit();
    hits = 0;
    isWaiting = false;
}

void GeneratorBasedItem::OnItemCreated(Level& level)
{
    EmitterItem::OnItemCreated(level);
    ItemGeneratorController::Instance().RegisterGenerator(GenerateItemType, *this);
    ItemResourcesManager::InitItem(GenerateItemType);
}

int GeneratorBasedItem::StillNeeded() const
{
    return CurrentLevel ? CurrentLevel->CanGenerateCount(GenerateItemType) : 0;
}

void GeneratorBasedItem::Emit()
{
    // Further hits before the routine resumes start no second one, so together they count as a
    // single hit.
    if (!std::exchange(isWaiting, true)) StartRoutine(Generate());
}

Routine GeneratorBasedItem::Generate()
{
    co_await NextFrame{};
    isWaiting = false;
    Hold falls = FallManager::BlockFalls();
    int needed = StillNeeded();
    if (needed <= 0) co_return;
    if (needed <= 1) ItemGeneratorController::Instance().SleepGenerators(GenerateItemType);
    // With an interval of 3, the first two hits end here and the third one throws.
    if (++hits % GenerateInverval != 0) co_return;
    hits = 0;
    std::vector<Cell*> targets;
    // `needed` was read before the loop and is not read again, as each target raises the count on
    // the grid.
    while (int(targets.size()) < std::min(needed, GenerateCount)) {
        Cell* target = ItemGeneratorController::Instance().GetRandomCell();
        if (!target) break;
        CurrentLevel->IncreaseItemCountOnGrid(GenerateItemType);
        target->ReserveForItem(GenerateItemType);
        targets.push_back(target);
    }
    if (!targets.empty()) PlayThrowAnimation(targets);
}

void GeneratorBasedItem::OnThrowAnimationComplete(Cell& target, ItemType type)
{
    target.CurrentGrid->CurrentLevel->DecreaseItemCountOnGrid(type);  // the new piece counts itself
    ItemGeneratorController::Instance().GetLandingCell(target).ApplyReservedItem();
}

}  // namespace game
