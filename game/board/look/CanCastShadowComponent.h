#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

class Cell;

/// An item's shadow on the item below it.
class CanCastShadowComponent : public Component {
public:
    Ref<SpriteRenderer> ShadowBehindReference;  ///< the item's own picture
    Ref<SpriteRenderer> ShadowSpriteRenderer;

    void CastShadow();
    void HideShadow();

    static bool CanCastShadow(const Cell& cell);
    static void CastShadowIfPossible(const Cell& cell);
    /// The support of the item above is about to leave.
    static void HideShadowIfPossible(const Cell& cell);
};

}  // namespace game
