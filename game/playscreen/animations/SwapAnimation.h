#pragma once
#include <functional>

#include "engine/scene/Component.h"
#include "game/core/Hold.h"

namespace game {

class Item;

/// Swaps a UFO with the item above it. On the board both stand in their new cells at once; nothing falls into these
/// until the pictures have arrived.
class SwapAnimation : public Component {
public:
    static constexpr float AnimationTime = 0.25f, AnimationDelay = 0.15f;

    /// An `IUfo`; set by its template.
    Ref<Item> CurrentUfoItem;
    std::function<void()> OnComplete;

    void Swap(Item& target);

private:
    Hold ufoCell, targetCell;
};

}  // namespace game
