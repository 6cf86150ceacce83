/*
 * Shares fireworks rockets between a cover and what lies below: with no rocket incoming the cover
 * itself is offered, at priority 0, and after that the covered item answers, or -1 if there is
 * none.
 */
#include "game/items/covers/CoverItem.h"

namespace game {

int CoverItem::GetFireworksPriority() const
{
    if (IncomingFireworksRocketCount == 0) return 0;
    const Item* covered = Covered();
    return covered ? covered->GetFireworksPriority() : -1;
}

int CoverItem::SelectedByFireworks()
{
    Item* covered = Covered();
    target = IncomingFireworksRocketCount == 0 ? this : covered;
    if (target == this) return SpriteBasedItem::SelectedByFireworks();
    return covered ? covered->SelectedByFireworks() : -1;
}

}  // namespace game
