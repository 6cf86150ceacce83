/*
 * Flies an item to the target cell while two holds keep the board waiting, then has it collected
 * or removed. MoveTo moves the item's object, HoldBack corrects the picture inside it at the same
 * time and with the same ease, and ResetMe gives the holds back.
 */
#include "game/playscreen/animations/MoveToSpecialItemAnimation.h"

#include <algorithm>
#include <cmath>

#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/falls/FallManager.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

constexpr float Overshoot = 3.03f;

/// An item draws back before it flies, the further its way the more. What a player sees of it stays on the board.
void HoldBack(Item& item, Vec2 way)
{
    if (!ParticlePool::ShowsEffects || !item.RelativeContainer) return;
    Object& shape = *item.RelativeContainer;
    Tween::Number(
        0, 1, MoveToSpecialItemAnimation::MoveDuration,
        [shape = Ref<Object>(shape), way](float covered) {
            constexpr float Most = 0.33f;
            // InBack makes covered negative at first. At -0.2 of a way of 5, back is 1 and seen
            // about 0.31, so the picture shifts 0.69 forward against the item's own retreat.
            // However long the way, seen stays below 0.33.
            const float back = std::max(0.f, -covered * way.Length());
            const float seen = back / std::hypot(1.f, back / Most);
            shape->SetLocalPosition(way.Normalized() * (back - seen));
        },
        &shape)
        .SetEase(Ease::InBack, Overshoot)
        .OnKill([shape = Ref<Object>(shape)] {
            if (shape) shape->SetLocalPosition({});
        });
}

}  // namespace

Tween MoveToSpecialItemAnimation::MoveTo(Item& master, Cell& target)
{
    // A second call while the holds last keeps them instead of taking new ones.
    if (!mechanic.IsHeld()) {
        mechanic = FallManager::MechanicAnimation();
        falls = FallManager::BlockFalls();
    }
    Ref<Cell> from = master.CurrentCell();
    HoldBack(master, target.GetFrozenPosition() - master.GetObject().Position());
    return Tween::Move(master.GetObject(), target.GetFrozenPosition(), MoveDuration)
        .SetEase(Ease::InBack, Overshoot)
        .OnComplete([item = LifeRef<Item>(master), from] {
            // The item may have died on its way.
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
