/*
 * Connects the shop by filling in hooks that other code calls later: the maker of the store, two
 * pieces of work for the Sales step, and the purchase links. Little happens at once, so this has
 * to run before the Sales step does.
 */
#include "game/shop/RegisterShop.h"

#include "game/board/boosters/BoosterManager.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/start/StartSteps.h"
#include "game/shop/SalesRefresh.h"
#include "game/shop/offers/RegisterOffers.h"
#include "game/shop/purchases/DeliveryNews.h"
#include "game/shop/purchases/MorvexBillingHelper.h"
#include "game/shop/purchases/PurchaseHandler.h"
#include "game/shop/store/DevelopmentStore.h"

namespace game {

void RegisterShop()
{
    RegisterOffers();
    PurchaseHandler::MakeStore = [] { return std::make_unique<DevelopmentStore>(); };
    // The stored data are read first because the request sends their version; the other way round
    // it would send 0 at each start.
    StartSteps::Add(StartStep::Sales, [] {
        SalesRefresh::Instance().ReadSalesData();
        SalesRefresh::Instance().RefreshFromBackend();
    });
    // Added second, so purchases start after the stored sales data have been read.
    StartSteps::Add(StartStep::Sales, [] { PurchaseHandler::Instance().Start(); });
    PurchaseLink::completed.Listen([](const CompletedPurchase&) {
        if (auto* boosters = BoosterManager::InstanceOrNull()) boosters->UpdateBoosterCounts();
        DeliveryNews::Tell();
    });
    PurchaseLink::isPaying = [] {
        auto* loading = LoadingScreenDisplayer::InstanceOrNull();
        // Counts as paying only while a purchase is under way and the loading screen is up;
        // without a displayer the answer is false.
        return MorvexBillingHelper::Instance().PurchaseInProgress() && loading && loading->IsLoadingBeingDiplayed();
    };
}

}  // namespace game
