/*
 * Shows the same list of offers as a page of the map, with all rows at once. LayOut fits it to the
 * room that MapPageSizer reports, at the start and after each resize. A purchase blocks the list
 * until the store has answered; granted goods lead to the thanks, and then coins fly if the map's
 * animations exist.
 */
#include "game/shop/offers/BundleShopPage.h"

#include "game/core/tasks/Task.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/map/pages/MapPageSizer.h"
#include "game/map/pages/PageParts.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shop/offers/PurchaseSuccessDialog.h"
#include "game/shop/offers/StoreVisit.h"

namespace game {

namespace {

constexpr float ListScale = 1.12f;
constexpr Vec3 CoinsStart{-0.2f, 0};

/// The more was bought, the more coins fly.
int FlyingCoins(int order)
{
    // Order 0 gives 5 coins, order 3 gives 14.
    return 3 * order + 5;
}

}  // namespace

const Template BundleShopPage::Prefab("ShopPage", [](Object& object) {
    auto& page = object.Add<BundleShopPage>();
    AddPageBackground(object);
    Screen screen(object, Layer::UI, 10);
    page.CurrentBundleContent = BundleContent::Add(screen.At(0, 0));
});

void BundleShopPage::FirstFrame()
{
    auto buy = [self = Ref(this)](const std::string& productId) { self->Buy(productId); };
    CurrentBundleContent->Init(buy, buy);
    CurrentBundleContent->Prepare();
    LayOut();
    // Follows Prepare, which makes the rows. Nothing slides in here, as the page passes false.
    CurrentBundleContent->ShowAllOffers(false);
    MapPageSizer::Instance().OnResize.Listen(*this, [self = Ref(this)](float) { self->LayOut(); });
}

void BundleShopPage::LayOut()
{
    const MapPageSizer& sizer = MapPageSizer::Instance();
    const float scale = ListScale * sizer.ContentScale;
    CurrentBundleContent->GetObject().SetLocalScale(scale);
    CurrentBundleContent->GetObject().SetLocalPosition({0, -sizer.RoomOfPage() / 2});
    // The area is set in the list's own units, so its scale is divided out: at a scale of 1.12, a
    // width of 11.2 becomes 10.
    CurrentBundleContent->SetScrollArea(Vec2{sizer.CurrentWidth, sizer.RoomOfPage()} / scale);
}

void BundleShopPage::Buy(const std::string& productId)
{
    CurrentBundleContent->DisableColliders();
    Task(BuyInStore(this, productId));
}

Routine BundleShopPage::BuyInStore(Ref<BundleShopPage> self, std::string productId)
{
    PurchaseEnd end = co_await VisitStore(productId, CoinTable::BundleCoins);
    // The player may have left during the visit and the page may be gone, so `self` is tested
    // before it is used.
    if (!self) co_return;
    self->CurrentBundleContent->EnableColliders();
    if (end.result == PurchaseEnd::Result::Granted) self->ShowBought(end);
}

void BundleShopPage::ShowBought(const PurchaseEnd& end)
{
    auto* thanks = DialogManager::Instance().ShowDialog<PurchaseSuccessDialog>(*DialogLibrary::PurchaseSuccessDialog);
    if (!thanks) return;
    // Captures values instead of the page or `end`, as neither has to exist when the thanks are
    // closed. The answer is ignored, because a page has no need to close itself.
    thanks->Init(end.goods, [coins = end.coins, count = FlyingCoins(end.goods.Order)](bool) {
        if (auto* flights = MapUIAnimationController::InstanceOrNull())
            flights->StartCoinCollectAnimation(coins, count, CoinsStart);
    });
}

}  // namespace game
