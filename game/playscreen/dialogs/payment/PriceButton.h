#pragma once
#include "game/shell/screens/Screen.h"

namespace game {

/// A button with a coin and what it costs.
struct PriceButton {
    EventBasedSpriteButton& Button;
    TextRenderer& Price;

    /// `name`: the button's object. `term`: words before the price; none when empty.
    static PriceButton Add(Screen& screen, const std::string& name, const std::string& term, float width,
                           std::function<void()> onClick);
};

}  // namespace game
