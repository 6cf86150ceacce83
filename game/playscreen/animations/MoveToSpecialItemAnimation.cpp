#include "game/playscreen/animations/MoveToSpecialItemAnimation.h"

#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/falls/FallManager.h"
#include "game/items/base/Item.h"

namespace game {

Tween MoveToSpecialItemAnimation::MoveTo(Item& master, Cell& target)
{
    if (!mechanic.IsHeld()) {
        mechanic = FallManager::MechanicAnimation();
        falls = FallManager::BlockFalls();
    }
    Ref<Cell> from = master.CurrentCell();
    return Tween::Move(master.GetObject(), target.GetFrozenPosition(), MoveDuration)
        .SetEase(Ease::InBack, 3.03f)
        .OnComplete([item = LifeRef<Item>(master), from] {
            if (!item) return;
            if (CollectorItemsController::Instance().CanBeCollected(item->GetMatchType()))
                item->StartCollectToItem(from.Get(), true);
            else
                item->RemoveSelf();
        });
}

void MoveToSpecialItemAnimation::ResetMe()
{
    mechanic.Release();
    falls.Release();
}

}  // namespace game
