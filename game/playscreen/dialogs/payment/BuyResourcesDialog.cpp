/*
 * Offers a pack of one booster and sells it after the dialog has closed. SetResourceItem fills in
 * item, price and callback; the buy button only notes the wish and closes. OnDialogClosed then
 * either starts Sell or reports None. If the payment fails, Sell opens a new offer with the same
 * callback, so the caller hears nothing until that one is settled.
 */
#include "game/playscreen/dialogs/payment/BuyResourcesDialog.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/tasks/Task.h"
#include "game/playscreen/dialogs/payment/Payment.h"
#include "game/playscreen/dialogs/payment/PriceButton.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/catalogue/ShopVisit.h"

namespace game {

const Template BuyResourcesDialog::Prefab =
    DialogTemplate<BuyResourcesDialog>("BuyResourcesDialog", [](BuyResourcesDialog& dialog, DialogPage& page) {
        dialog.TitleText = page.Title("Hammer");
        page.CloseButton();
        Screen goods = page.Group({5.8f, 3.4f});
        goods.At(0, 0).Picture("dialogs/offer");
        dialog.InventoryItemImage = goods.At(-0.9f, 0.05f).Picture("boosters/hammer_icon", {2.3f, 2.3f});
        dialog.CountText = goods.At(1.35f, 0).Value("", "extraMoves", {2, 1.4f});
        dialog.ContentText = page.Text("HammerBuy", "body");
        dialog.CostText =
            PriceButton::Add(page, "Buy", "", 3.4f, Call(dialog, &BuyResourcesDialog::AddResources)).Price;
    });

void BuyResourcesDialog::SetResourceItem(InventoryItemType newItem, std::function<void(InventoryItemType)> closed)
{
    item = newItem;
    Package package = SalesData::Instance().GetBoosterPackage(item);
    onClosed = std::move(closed);
    InventoryItemImage->sprite = SharedImageLibrary::GetSpriteByInventoryType(item);
    TitleText->text = Texts::Get(TermOf(item));
    // The texts follow from one term: "Hammer" gives the title, "HammerBuy" the description.
    ContentText->text = Texts::Get(TermOf(item) + "Buy");
    CostText->text = std::to_string(package.CostInCoins);
    CountText->text = "x" + std::to_string(package.Count);
}

void BuyResourcesDialog::AddResources()
{
    isWanted = true;
    Close();
}

void BuyResourcesDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // Taken out of the dialog first, since the sale goes on after it has closed.
    auto closed = std::exchange(onClosed, nullptr);
    if (isWanted)
        Task(Sell(item, closed));
    else if (closed)
        closed(InventoryItemType::None);
}

void BuyResourcesDialog::Offer(InventoryItemType item, Closed closed)
{
    if (auto* dialog = DialogManager::Instance().ShowDialog<BuyResourcesDialog>(Prefab))
        dialog->SetResourceItem(item, std::move(closed));
}

// Static and with its parameters by value, so it can wait for the payment without the dialog that
// started it.
Routine BuyResourcesDialog::Sell(InventoryItemType item, Closed closed)
{
    Package goods = SalesData::Instance().GetBoosterPackage(item);
    // Read before Pay, which can lead through the coin shop and change the balance.
    bool hadEnough = InventoryHelper::Instance().CachedCoin() >= goods.CostInCoins;
    bool paid = co_await Pay(
        {.What = ShopVisit::InventoryItemTypeToTriggerReason(item),
         .Price = goods.CostInCoins,
         .Grant = [=] { InventoryHelper::Instance().AddItemAmount(item, goods.Count, Sync::Soon); },
         .IsInBundles = std::ranges::find(BundlePackage::Boosters, item) != BundlePackage::Boosters.end()});
    if (!paid) {
        Offer(item, closed);
        co_return;
    }
    AudioManager::Play(AudioTag::UiBuyBooster, PlayMode::Frame);
    // The caller gets the item only if the coins were there from the start. After a detour through
    // the shop it gets None, although the purchase went through.
    if (closed) closed(hadEnough ? item : InventoryItemType::None);
}

}  // namespace game
