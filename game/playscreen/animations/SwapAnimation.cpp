/*
 * Exchanges the cells of two items at once and lets their pictures follow, while a hold on each
 * cell keeps falls out.
 */
#include "game/playscreen/animations/SwapAnimation.h"

#include "engine/tween/Tween.h"
#include "game/board/controllers/UfoController.h"
#include "game/items/base/Item.h"

namespace game {

void SwapAnimation::Swap(Item& target)
{
    Item& ufo = *CurrentUfoItem;
    // Read both cells before the first SetCurrentCell, which changes them.
    Cell &from = *ufo.CurrentCell(), &to = *target.CurrentCell();
    ufoCell = from.RejectFalls();
    targetCell = to.RejectFalls();
    ufo.SetCurrentCell(&to);
    target.SetCurrentCell(&from);

    Tween::Move(target.GetObject(), from.GetFrozenPosition(), AnimationTime).SetDelay(AnimationDelay);
    // Both moves last equally long, so this one alone frees the cells, and does so before
    // OnComplete runs.
    Tween::Move(ufo.GetObject(), to.GetFrozenPosition(), AnimationTime)
        .SetDelay(AnimationDelay)
        .SetOwner(*this)
        .OnKill([self = Ref<SwapAnimation>(this)] {
            if (!self) return;
            self->ufoCell.Release();
            self->targetCell.Release();
            if (self->OnComplete) self->OnComplete();
        });
    dynamic_cast<IUfo&>(ufo).PlaySwapAnimation();
}

}  // namespace game
