#include "game/board/controllers/UfoController.h"

#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/items/base/Item.h"

namespace game {

UfoController& UfoController::Instance()
{
    UfoController* controller = InstanceOrNull();
    return controller ? *controller : Object::Create("UfoController").Add<UfoController>();
}

void UfoController::ResetSelf()
{
    if (UfoController* controller = InstanceOrNull()) controller->ufos.clear();
}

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
