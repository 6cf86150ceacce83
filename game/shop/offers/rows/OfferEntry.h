#pragma once
#include <functional>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// A row of the shop's list. A tap anywhere on it buys. It hangs below its object's place.
class OfferEntry : public Component {
public:
    using Click = std::function<void(const std::string& productId)>;

    /// The store's product.
    std::string BundleId;
    /// Its rank among rows of its kind, from the cheapest.
    int Order = 0;
    /// In world units, with the gap below it.
    float Height = 0;
    Ref<TextRenderer> CoinsText, PriceText;
    Ref<SpriteButton> Button;

    void Show() { GetObject().SetActive(true); }
    void Hide() { GetObject().SetActive(false); }
    void EnableColliders() { Button->CanBeClicked = true; }
    void DisableColliders() { Button->CanBeClicked = false; }

protected:
    void SetContent(std::string productId, int coins, const std::string& price, int order, Click click);
};

/// The green field with the price on it.
TextRenderer& AddPriceField(Screen& row, Vec2 place, Vec2 size, const std::string& colour = "green");

}  // namespace game
