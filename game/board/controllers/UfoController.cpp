/*
 * Gives each registered UFO its move once an update: it tries to climb, and only if it did not, to
 * fall.
 */
#include "game/board/controllers/UfoController.h"

#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/items/base/Item.h"

namespace game {

void UfoController::RegisterUfoItem(Item& ufo)
{
    ufos.push_back(ufo);
}

void UfoController::Update()
{
    if (SlowCheckTime::ShouldPass()) return;
    for (std::size_t i = 0; i < ufos.size(); ++i)
        if (auto* ufo = dynamic_cast<IUfo*>(ufos[i].Get()); ufo && !ufo->TrySwap()) ufo->TryFall();
}

}  // namespace game
