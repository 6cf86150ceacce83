#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// Shows a number with pictures of digits: as many of its last digits as there are renderers.
class BitmapNumberDisplay : public Component {
public:
    /// Of 0 to 9.
    std::vector<SpriteRef> Sprites;
    /// Units first.
    std::vector<Ref<SpriteRenderer>> SpriteRenderers;

    /// Nothing is shown for a number below 0.
    void Show(int number);
    /// Each digit is one above the last.
    void UpdateSorting(Layer layer, int order);
};

}  // namespace game
