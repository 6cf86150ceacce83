/*
 * Finds cells for thrown items and sends generators to sleep by the type that they generate. Cells
 * are sorted into three shuffled lists by how well they suit; requests use these up until enough
 * frames have passed for a rebuild, and each cell is checked again before it is given.
 */
#include "game/board/controllers/ItemGeneratorController.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/controllers/BubbleController.h"
#include "game/items/base/Item.h"

namespace game {

ItemGeneratorController::Class ItemGeneratorController::ClassOf(const Cell& cell)
{
    if (cell.ReservedForGeneratorItem() || cell.HasCellItem()) return Unfit;
    const Item* item = cell.CurrentItem();
    if (!item) return Empty;
    ItemType type = item->GetItemType();
    bool takes = type >= ItemType::SolidColor1 && type <= ItemType::SolidColor5;
    // A cube that the disco is about to explode would take the thrown item's place with it, so its
    // cell is unfit.
    if (!takes || item->ToBeExplodedBy == ExplodeReason::Disco) return Unfit;
    return item->IsFalling || item->FilledNewly || cell.IsFilling ? Moving : Settled;
}

void ItemGeneratorController::Rebuild()
{
    latestFrame = Clock::Frame();
    for (auto& list : candidates)
        list.clear();
    for (Cell* cell : grid->WalkOnExistings())
        if (Class of = ClassOf(*cell); of != Unfit) candidates[of].push_back(cell);
    for (auto& list : candidates)
        Random::Shuffle(list);
}

Cell* ItemGeneratorController::GetRandomCell()
{
    if (!grid) return nullptr;
    // After a rebuild in frame 100 the next can come in frame 111. Until then used-up lists stay
    // empty, and the answer is null.
    if (latestFrame + FramesBetweenRebuilds < Clock::Frame()) Rebuild();
    for (auto& list : candidates)
        while (!list.empty()) {
            Cell* cell = list.back();
            list.pop_back();
            // Only unfit cells are passed over: one that was settled at the rebuild and is empty
            // now is still given.
            if (ClassOf(*cell) != Unfit) return cell;  // the board may have changed since
        }
    return nullptr;
}

Cell& ItemGeneratorController::GetLandingCell(Cell& target)
{
    const Item* item = target.HasItem() ? target.CurrentItem() : nullptr;
    if (!item || IsCube(item->GetItemType())) return target;
    Cell* other = GetRandomCell();
    if (!other) return target;
    // The reservation moves along with the throw, so the old cell does not stay reserved for
    // something that lands elsewhere.
    target.PassReservationTo(*other);
    return *other;
}

void ItemGeneratorController::SleepGenerators(ItemType generated)
{
    auto found = generators.find(generated);
    if (found == generators.end()) return;
    // The list is taken out of the map first, so a generator that registers while being put to
    // sleep cannot disturb the loop.
    for (const Ref<Item>& item : std::exchange(found->second, {}))
        if (auto* generator = dynamic_cast<ISleepingGenerator*>(item.Get())) generator->Sleep();
    generators.erase(generated);
}

}  // namespace game
