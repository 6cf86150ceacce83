/*
 * Splits a number into digits from the units upward, hides the renderers left over and places the
 * rest.
 */
#include "game/shell/texts/BitmapNumberDisplay.h"

#include "engine/scene/Object.h"

namespace game {

void BitmapNumberDisplay::Show(int number)
{
    int shown = 0;
    for (auto& digit : SpriteRenderers) {
        // A 0 is visible only in the units place, so 0 shows one digit and 42 has no leading zero.
        bool visible = number > 0 || (number == 0 && shown == 0);
        if (digit) digit->SetEnabled(visible);
        if (!visible) continue;
        if (digit) digit->sprite = Sprites.at(std::size_t(number % 10));
        number /= 10;
        ++shown;
    }
    // Each hidden digit moves the number 0.1 to the left. With three renderers, 42 has its units
    // at -0.1 and its tens at -0.4.
    float right = -0.1f * float(int(SpriteRenderers.size()) - shown);
    for (int i = 0; i < shown; ++i)
        if (auto& digit = SpriteRenderers[std::size_t(i)])
            digit->GetObject().SetLocalPosition({right - 0.3f * float(i), 0});
}

void BitmapNumberDisplay::UpdateSorting(Layer layer, int order)
{
    for (auto& digit : SpriteRenderers) {
        if (digit) digit->SetOrder(layer, order);
        // An empty slot uses up an order too, so the other digits keep theirs.
        ++order;
    }
}

}  // namespace game
