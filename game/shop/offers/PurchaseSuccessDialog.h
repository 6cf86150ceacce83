#pragma once
#include <array>
#include <functional>

#include "engine/drawing/particles/ParticleSystem.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/shop/offers/rows/BundleBoosterItem.h"
#include "game/shop/purchases/Goods.h"

namespace game {

/// Thanks for a purchase from the store, and shows what the player has received.
class PurchaseSuccessDialog : public SimpleDialog {
public:
    static const Template Prefab;

    /// `goesOn` is false when it was closed at its corner: the player may want to buy more.
    void Init(const Goods& bought, std::function<void(bool goesOn)> completed);
    void Continue();
    void PlayedIn() override;
    void OnDialogClosed() override;

    Ref<SpriteRenderer> Picture;
    Ref<TextRenderer> CoinsText;
    std::array<Ref<BundleBoosterItem>, 8> BoosterItems;
    Ref<Object> BoosterRows;
    Ref<ParticleSystem> Burst;

private:
    std::function<void(bool goesOn)> onComplete;
    bool goesOn = false;
};

}  // namespace game
