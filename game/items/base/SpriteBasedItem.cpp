/*
 * Passes sorting on to the current picture and reads it back, falling to a default Sorting when
 * there is none.
 */
#include "game/items/base/SpriteBasedItem.h"

namespace game {

void SpriteBasedItem::ChangeSorting(Sorting sorting)
{
    if (CurrentSpriteRenderer) sorting.ApplyTo(*CurrentSpriteRenderer);
}

Sorting SpriteBasedItem::GetSorting() const
{
    return CurrentSpriteRenderer ? Sorting{CurrentSpriteRenderer->layer, CurrentSpriteRenderer->order} : Sorting{};
}

}  // namespace game
