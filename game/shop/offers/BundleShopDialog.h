#pragma once
#include <functional>

#include "engine/drawing/TextRenderer.h"
#include "game/core/player/InventoryItemType.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/shop/offers/BundleContent.h"
#include "game/shop/purchases/MorvexBillingHelper.h"

namespace game {

/// The shop over the whole screen: opens wherever the player lacks coins, and stays open until he has what he wants.
class BundleShopDialog : public SimpleDialog {
public:
    static const Template Prefab;

    /// Leaves out offers that give fewer coins. Right after the dialog was shown.
    void DoNotDisplayUnder(int coins);
    /// Told `Coins` when something was bought, else `None`, and whether a bundle was among it.
    void AfterCloseDo(std::function<void(InventoryItemType, bool bundle)> closed) { onClosed = std::move(closed); }
    /// Buys a row of the list.
    void Buy(const std::string& productId);

    void DialogCreated() override;
    void FirstFrame() override;
    void Update() override;
    void PlayDialogInAnimation() override;
    void OnDialogClosed() override;
    void Destroyed() override;
    bool CanCloseOnBlackPanelTouch() const override { return false; }

    Ref<BundleContent> CurrentBundleContent;
    Ref<Object> Top;
    Ref<TextRenderer> UserCoins;

private:
    static Routine BuyInStore(Ref<BundleShopDialog> self, std::string productId);
    void ShowBought(const PurchaseEnd& end);
    Routine ShowOffers();
    void LayOut();

    std::function<void(InventoryItemType, bool bundle)> onClosed;
    bool itemsAdded = false, bundlePurchase = false;
    /// The player has bought enough: it closes as soon as it is in front again.
    bool isDone = false;
    int shownCoins = -1;
};

}  // namespace game
