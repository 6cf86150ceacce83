#pragma once
#include "engine/scene/Template.h"
#include "game/shop/offers/BundleContent.h"
#include "game/shop/purchases/MorvexBillingHelper.h"

namespace game {

/// The shop beside the map.
class BundleShopPage : public Component {
public:
    static const Template Prefab;

    /// Buys a row of the list.
    void Buy(const std::string& productId);

    void FirstFrame() override;

    Ref<BundleContent> CurrentBundleContent;

private:
    static Routine BuyInStore(Ref<BundleShopPage> self, std::string productId);
    void LayOut();
    void ShowBought(const PurchaseEnd& end);
};

}  // namespace game
