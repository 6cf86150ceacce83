/*
 * Takes two holds on the board, flies the object to the target cell after a short pause and
 * changes the item's drawing order on the way.
 */
#include "game/playscreen/animations/ShuffleAnimation.h"

#include "game/board/falls/FallManager.h"
#include "game/items/base/Item.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

void ShuffleAnimation::ShuffleWith(Item& item, Cell& target, Sorting landed)
{
    if (!mechanic.IsHeld()) {
        mechanic = FallManager::MechanicAnimation();
        falls = FallManager::BlockFalls();
    }
    Sequence flight(*this);
    flight.AppendInterval(0.3f);
    flight.Append(Tween::Move(GetObject(), target.GetFrozenPosition(), 1).SetEase(Ease::InOutBack, 1.56f));
    flight.Call(0.5f, [item = LifeRef<Item>(item), landed] {
        AudioManager::Play(AudioTag::BoosterDice, PlayMode::Frame);
        if (item) item->ChangeSorting(landed);
    });
    // An interrupted flight ends here too, otherwise the board would go on waiting. The component
    // then destroys itself, so it serves one shuffle.
    flight.OnKill([self = Ref<ShuffleAnimation>(this)] {
        if (!self) return;
        self->mechanic.Release();
        self->falls.Release();
        self->Destroy();
    });
}

}  // namespace game
