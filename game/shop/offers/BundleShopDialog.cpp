/*
 * Runs a shop over the whole screen, from opening to the report of what was bought. FirstFrame
 * connects the list to Buy and lays it out, and the offers appear once their sprites are ready.
 * Buy blocks input and starts BuyInStore, which unblocks it and, if the goods were granted, shows
 * the thanks. The answer given there sets `isDone`, which PlayDialogInAnimation reads to close the
 * shop or let it go on. OnDialogClosed then tells the caller, and Destroyed resets the reason for
 * the visit.
 */
#include "game/shop/offers/BundleShopDialog.h"

#include "game/core/player/InventoryHelper.h"
#include "game/core/tasks/Task.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/texts/StringFormatUtils.h"
#include "game/shop/offers/BuyCoinsDialog.h"
#include "game/shop/offers/PurchaseSuccessDialog.h"
#include "game/shop/offers/StoreVisit.h"

namespace game {

namespace {

constexpr float TopHeight = 1.65f, NotchHeight = 0.6f;
constexpr float Wide = 30;  // covers any screen

void AddTop(BundleShopDialog& dialog, DialogPage& page)
{
    dialog.Top = page.At(0, 0).Group({}, "Top").GetObject();
    Screen top(*dialog.Top, Layer::Dialogs, 1000);  // in front of the rows, which come later
    auto& bar = top.At(0, 0).Picture("map/top_bar", {Wide, TopHeight});
    bar.GetObject().Add<Collider>(bar.size, Vec2{0, -TopHeight / 2});  // rows behind it can't be tapped
    top.At(0, 1).Picture("effects/pixel", {Wide, 2.1f}).color = Color::Rgb(0xFFD391);
    top.At(-2.3f, -0.75f).Picture("map/capsule", {2.7f, 0.76f});
    top.At(-3.45f, -0.75f).Picture("ui/icon_coin", {0.95f, 0.95f});
    dialog.UserCoins = top.At(-2.1f, -0.73f).Value("", "counter", {1.7f, 0.6f});
    top.At(0.95f, -0.72f).Text("CoinShop", "sign", {3.2f, 0.8f});
    auto& close = top.At(3.4f, -0.75f).PictureButton("ui/close", Call(dialog, &Dialog::Close));
    close.IsCloseButton = true;
    close.GetObject().SetName("Close");
}

}  // namespace

const Template BundleShopDialog::Prefab = DialogTemplate<BundleShopDialog>(
    "BuyCoinsBundleDialog",
    [](BundleShopDialog& dialog, DialogPage& page) {
        dialog.ReferenceWidth = 8.3f;
        dialog.ReferenceHeight = 13.5f;
        dialog.CurrentBundleContent = BundleContent::Add(page.At(0, 0));
        AddTop(dialog, page);
        dialog.Top->SetActive(false);  // until it has its place
    },
    "");

void BundleShopDialog::DoNotDisplayUnder(int coins)
{
    CurrentBundleContent->DontDisplayUnder(coins);
}

void BundleShopDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    if (auto* library = DialogLibrary::InstanceOrNull()) library->DarkenBackground();
    // The reason is read at creation, so whoever opens the shop has to set it before showing the
    // dialog.
    EventSender::SendBuyCoinsDialogOpenEvent(InventoryHelper::Instance().CachedCoin(), BuyCoinsDialog::TriggerReason);
}

void BundleShopDialog::FirstFrame()
{
    auto buy = [self = Ref(this)](const std::string& productId) { self->Buy(productId); };
    // One handler serves bundles and coins, since a product id is enough to buy either. It must be
    // set before Prepare makes the rows.
    CurrentBundleContent->Init(buy, buy);
    CurrentBundleContent->Prepare();
    LayOut();
    Top->SetActive(true);
    CameraHelper::ViewChanged.Listen(*this, &BundleShopDialog::LayOut);
    StartRoutine(ShowOffers());
}

Routine BundleShopDialog::ShowOffers()
{
    // The rows slide in when first shown, so this waits until their pictures can be seen doing it.
    co_await Until{[this] { return Sprites::AreReady(CurrentBundleContent->GetObject()); }};
    CurrentBundleContent->ShowInitialEntries();
}

void BundleShopDialog::LayOut()
{
    float scale = GetObject().LocalScale().x;
    // Divided by the dialog's scale, because the positions and sizes below are in its local units.
    Vec2 view = Vec2{CameraHelper::Width, CameraHelper::Height} / scale;
    float top = TopHeight + (CameraHelper::HasNotch ? NotchHeight : 0);
    Top->SetLocalPosition({0, view.y / 2 - top + TopHeight});
    // Lowering the centre by half of `top` fills the space below the bar. For a view 16 high with
    // a notch, top is 2.25: the bar hangs from 7.4 down to 5.75, and the list, 13.75 high around
    // -1.125, reaches from 5.75 to -8.
    CurrentBundleContent->GetObject().SetLocalPosition({0, -top / 2});
    CurrentBundleContent->SetScrollArea({view.x, view.y - top});
}

void BundleShopDialog::Update()
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    // Delayed coins are already in the inventory but not yet shown to the player. `shownCoins`
    // starts at -1, so a balance of 0 is written too.
    int coins = inventory.CachedCoin() - inventory.DelayedCoins;
    if (std::exchange(shownCoins, coins) != coins) UserCoins->text = StringFormatUtils::FormatCoins(coins);
}

void BundleShopDialog::PlayDialogInAnimation()
{
    // Checked here because the thanks cover the shop when `isDone` is set; it closes on its return
    // to the front.
    if (isDone) return SimpleDialog::Close();
    EnableColliders();
    CurrentBundleContent->EnableColliders();
}

void BundleShopDialog::Buy(const std::string& productId)
{
    // Keeps a second purchase from starting while the store is busy with this one.
    DisableColliders();
    CurrentBundleContent->DisableColliders();
    Task(BuyInStore(this, productId));
}

// Static, with its arguments held by value, because the visit to the store can outlast both the
// dialog and the caller's string.
Routine BundleShopDialog::BuyInStore(Ref<BundleShopDialog> self, std::string productId)
{
    PurchaseEnd end = co_await VisitStore(productId, CoinTable::BundleCoins);
    if (!self) co_return;
    self->EnableColliders();
    self->CurrentBundleContent->EnableColliders();
    // With any other result the shop stays open, and nothing is noted for the caller.
    if (end.result == PurchaseEnd::Result::Granted) self->ShowBought(end);
}

void BundleShopDialog::ShowBought(const PurchaseEnd& end)
{
    itemsAdded = true;
    // Accumulates, so that buying coins after a bundle doesn't erase the bundle from the report.
    bundlePurchase |= end.goods.IsBundle;
    auto* thanks = DialogManager::Instance().ShowDialog<PurchaseSuccessDialog>(*DialogLibrary::PurchaseSuccessDialog);
    if (thanks) thanks->Init(end.goods, [self = Ref(this)](bool goesOn) { self->isDone = goesOn; });
}

void BundleShopDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // The exchange empties `onClosed` before the call, so it is told at most once.
    if (auto closed = std::exchange(onClosed, nullptr))
        closed(itemsAdded ? InventoryItemType::Coins : InventoryItemType::None, bundlePurchase);
}

void BundleShopDialog::Destroyed()
{
    // A later visit that sets no reason then counts as one to the store.
    BuyCoinsDialog::TriggerReason = BuyCoinsDialog::STORE;
    SimpleDialog::Destroyed();
}

}  // namespace game
