/*
 * Builds a green button that shows a coin and a price, with optional words on the left, and
 * returns references to the button and to the price text, which starts empty for the caller to
 * fill.
 */
#include "game/playscreen/dialogs/payment/PriceButton.h"

#include "game/shell/buttons/Weighty.h"

namespace game {

PriceButton PriceButton::Add(Screen& screen, const std::string& name, const std::string& term, float width,
                             std::function<void()> onClick)
{
    auto& button = screen.PictureButton("ui/button_green", std::move(onClick), {width, 1.35f});
    button.GetObject().SetName(name);
    Weighty::Mark(button);
    Screen face = screen.On(button.GetObject());
    // Parts of the width: the words, the coin, the price.
    if (!term.empty()) face.At(-0.2f * width, 0.07f).Text(term, "button", {0.45f * width, 0.8f});
    // Without words the coin moves towards the middle: at width 5 it stands at -1.05 instead of
    // 0.8.
    face.At((term.empty() ? -0.21f : 0.16f) * width, 0.07f).Picture("ui/icon_coin", {0.75f, 0.75f});
    auto& price = term.empty() ? face.At(0.13f * width, 0.06f).Value("", "button", {0.42f * width, 0.75f})
                               : face.At(0.35f * width, 0.06f).Value("", "button", {0.21f * width, 0.8f});
    return {button, price};
}

}  // namespace game
