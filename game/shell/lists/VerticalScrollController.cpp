#include "game/shell/lists/VerticalScrollController.h"

#include <vector>

namespace game {

namespace {

std::vector<VerticalScrollController*> living;

}  // namespace

void VerticalScrollController::Created()
{
    living.push_back(this);
}

void VerticalScrollController::Destroyed()
{
    std::erase(living, this);
}

void VerticalScrollController::InvalidateScrolls()
{
    for (auto* list : living)
        list->Invalidate();
}

void VerticalScrollController::LockAllScrolls()
{
    for (auto* list : living)
        list->Lock();
}

void VerticalScrollController::UnlockAllScrolls()
{
    for (auto* list : living)
        list->Unlock();
}

}  // namespace game
