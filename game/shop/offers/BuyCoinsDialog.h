#pragma once
#include <array>
#include <functional>

#include "game/shell/dialogs/SimpleDialog.h"
#include "game/shop/catalogue/ShopVisit.h"
#include "game/shop/offers/rows/CoinsEntry.h"
#include "game/shop/purchases/MorvexBillingHelper.h"

namespace game {

/// Sells the coin packs of the catalogue. Players who have paid before see the largest one first.
class BuyCoinsDialog : public SimpleDialog, public ShopVisit {
public:
    static const Template Prefab;

    /// Told `Coins` when some were bought, else `None`.
    void AfterCloseDo(std::function<void(InventoryItemType)> closed) { onClosed = std::move(closed); }
    /// `row` counts from 0, the smallest pack.
    void BuyButtonClicked(int row);
    /// Leaves out the one or two smallest packs if they give fewer coins.
    void DoNotDisplayUnder(int coins);

    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    void OnDialogClosed() override;
    void Destroyed() override;

    struct Row {
        Ref<Object> Place;
        Ref<CoinsEntry> Entry;
        Ref<Object> UnlimitedBanner;
        Ref<TextRenderer> UnlimitedHoursText;
    };
    /// From above.
    std::array<Row, 6> Rows;

private:
    static Routine BuyInStore(Ref<BuyCoinsDialog> self, std::string productId);
    /// Shows these packs and hides the rows that are left over.
    void Fill();

    std::function<void(InventoryItemType)> onClosed;
    int firstPack = 0;
    bool itemsAdded = false, isDone = false;
};

}  // namespace game
