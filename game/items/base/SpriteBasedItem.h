#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/items/base/Item.h"

namespace game {

/// An item drawn by one main picture.
class SpriteBasedItem : public Item {
public:
    Ref<SpriteRenderer> CurrentSpriteRenderer;

    void ChangeSorting(Sorting sorting) override;
    Sorting GetSorting() const override;
};

}  // namespace game
