/*
 * Turns each hit that the base class accepts into a call of Emit, and rations the fireworks by a
 * rocket count that the whole kind shares.
 */
#include "game/items/mechanics/sending/EmitterItem.h"

namespace game {

EmitterCounts& EmitterItem::CountsOfKind() const
{
    return ItemGeneratorController::Instance().CountsOf(GetItemType());
}

bool EmitterItem::TryExplode(bool forceSameFrame)
{
    if (Item::TryExplode(forceSameFrame)) Emit();
    return false;
}

int EmitterItem::GetFireworksPriority() const
{
    return CountsOfKind().IncomingRockets < GetLayerCount() ? 0 : -1;
}

int EmitterItem::SelectedByFireworks()
{
    // Counted before the priority is asked for, so the answer includes this rocket: with 2 layers
    // left, the first rocket gets 0 and the second -1.
    ++CountsOfKind().IncomingRockets;
    return GetFireworksPriority();
}

void EmitterItem::HitByFireworks()
{
    int& rockets = CountsOfKind().IncomingRockets;
    rockets = std::max(0, rockets - 1);
}

}  // namespace game
