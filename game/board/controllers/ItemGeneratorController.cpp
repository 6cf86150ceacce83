#include "game/board/controllers/ItemGeneratorController.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/controllers/BubbleController.h"
#include "game/items/base/Item.h"

namespace game {

void ItemGeneratorController::Rebuild()
{
    latestFrame = Clock::Frame();
    for (auto& list : candidates)
        list.clear();
    for (Cell* cell : grid->WalkOnExistings()) {
        if (cell->ReservedForGeneratorItem() || cell->HasCellItem()) continue;
        Item* item = cell->CurrentItem();
        if (!item) {
            candidates[Empty].push_back(cell);
            continue;
        }
        ItemType type = item->GetItemType();
        bool takes = type >= ItemType::SolidColor1 && type <= ItemType::SolidColor5;
        if (!takes || item->ToBeExplodedBy == ExplodeReason::Disco) continue;
        bool moves = item->IsFalling || item->FilledNewly || cell->IsFilling;
        candidates[moves ? Moving : Settled].push_back(cell);
    }
    for (auto& list : candidates)
        Random::Shuffle(list);
}

Cell* ItemGeneratorController::GetRandomCell()
{
    if (!grid) return nullptr;
    if (latestFrame + FramesBetweenRebuilds < Clock::Frame()) Rebuild();
    for (auto& list : candidates) {
        if (list.empty()) continue;
        Cell* cell = list.back();
        list.pop_back();
        return cell;
    }
    return nullptr;
}

void ItemGeneratorController::SleepGenerators(ItemType generated)
{
    auto found = generators.find(generated);
    if (found == generators.end()) return;
    for (const Ref<Item>& item : std::exchange(found->second, {}))
        if (auto* generator = dynamic_cast<ISleepingGenerator*>(item.Get())) generator->Sleep();
    generators.erase(generated);
}

}  // namespace game
