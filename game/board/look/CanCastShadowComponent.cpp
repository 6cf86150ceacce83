/*
 * Switches an item's shadow on while the item below can take it, and off when that support goes.
 * The static methods start from a cell and find the item's component; the others change the
 * picture.
 */
#include "game/board/look/CanCastShadowComponent.h"

#include "game/items/base/Item.h"

namespace game {

void CanCastShadowComponent::CastShadow()
{
    if (!ShadowSpriteRenderer || !ShadowBehindReference) return;
    // One order behind the item's own picture, read anew each time since that order may have
    // changed.
    ShadowSpriteRenderer->SetOrder(ShadowBehindReference->layer, ShadowBehindReference->order - 1);
    ShadowSpriteRenderer->SetEnabled(true);
}

void CanCastShadowComponent::HideShadow()
{
    if (ShadowSpriteRenderer) ShadowSpriteRenderer->SetEnabled(false);
}

bool CanCastShadowComponent::CanCastShadow(const Cell& cell)
{
    Item* item = cell.CurrentItem();
    if (!item || !item->CanCastShadow()) return false;
    Cell* below = cell.JustBelowCell.Get();
    return below && below->CurrentItem() && below->CurrentItem()->CanShadowDrop();
}

void CanCastShadowComponent::CastShadowIfPossible(const Cell& cell)
{
    if (CanCastShadow(cell))
        if (CanCastShadowComponent* shadow = cell.CurrentItem()->GetShadowCaster()) shadow->CastShadow();
}

// Takes the cell that is being left and looks at the one above. What lies in the cell itself does
// not matter, so it works before or after the item is gone.
void CanCastShadowComponent::HideShadowIfPossible(const Cell& cell)
{
    Cell* above = cell.JustAboveCell.Get();
    Item* item = above ? above->CurrentItem() : nullptr;
    if (item && item->CanCastShadow())
        if (CanCastShadowComponent* shadow = item->GetShadowCaster()) shadow->HideShadow();
}

}  // namespace game
