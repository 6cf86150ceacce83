/*
 * Sells coin packs in a dialog whose rows the template builds once and Fill writes again whenever
 * the choice of packs changes. A tap reaches BuyButtonClicked, which blocks input and starts
 * BuyInStore; that waits for VisitStore and shows the thanks after a granted purchase. The flags
 * set there decide how the dialog ends: it closes instead of playing in again, and the close
 * callback hears Coins.
 */
#include "game/shop/offers/BuyCoinsDialog.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/tasks/Task.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/offers/PurchaseSuccessDialog.h"
#include "game/shop/offers/StoreVisit.h"

namespace game {

namespace {

constexpr float Width = 8.7f, RowHeight = 1.35f;

BuyCoinsDialog::Row AddRow(DialogPage& page)
{
    BuyCoinsDialog::Row row;
    Screen place = page.Group({Width - 1, RowHeight}, "Pack");
    row.Place = place.GetObject();
    row.Entry = CoinsEntry::Add(place);
    // The entry hangs below its own place, so it is raised by half a row, 0.675. Its button,
    // centred 0.63 lower, then sits 0.045 above the group's origin.
    row.Entry->GetObject().SetLocalPosition({0, RowHeight / 2});
    Screen banner = place.On(row.Entry->Button->GetObject()).At(0.68f, 0.02f).Group({}, "UnlimitedLives");
    row.UnlimitedBanner = banner.GetObject();
    banner.At(0, 0.13f).Picture("ui/icon_heart_infinite", {0.68f, 0.68f});
    row.UnlimitedHoursText = banner.At(0, -0.34f).Value("", "number", {0.7f, 0.42f});
    return row;
}

}  // namespace

const Template BuyCoinsDialog::Prefab = DialogTemplate<BuyCoinsDialog>(
    "BuyCoinsDialog",
    [](BuyCoinsDialog& dialog, DialogPage& page) {
        dialog.ReferenceWidth = dialog.IPadReferenceWidth = Width + 0.5f;
        page.Title("CoinShop", "orange");
        page.HeaderPicture("dialogs/header_coins");
        page.CloseButton();
        for (auto& row : dialog.Rows)
            row = AddRow(page);
    },
    "dialog", Width);

void BuyCoinsDialog::DialogCreated()
{
    Fill();
    SimpleDialog::DialogCreated();
    EventSender::SendBuyCoinsDialogOpenEvent(InventoryHelper::Instance().CachedCoin(), TriggerReason);
}

void BuyCoinsDialog::Fill()
{
    const std::vector<CoinData>& packs = SalesData::Instance().Coins;
    std::vector<int> shown;
    // With six packs and firstPack 2 this gives 2, 3, 4, 5, so four rows are filled and two
    // hidden. For a paid user the order becomes 5, 4, 3, 2.
    for (int i = firstPack; i < int(std::min(packs.size(), Rows.size())); ++i)
        shown.push_back(i);
    if (UserIdHelper::Instance().IsPaidUser) std::ranges::reverse(shown);
    for (std::size_t i = 0; i < Rows.size(); ++i) {
        Row& row = Rows[i];
        row.Place->SetActive(i < shown.size());
        if (i >= shown.size()) continue;
        const CoinData& pack = packs[shown[i]];
        std::string price = MorvexBillingHelper::Instance().PriceFor(pack.PackageName);
        // Rank and click both use the catalogue index, not the row on screen, so a reversed list
        // still shows and buys the right pack.
        row.Entry->SetContent(
            pack.PackageName, pack.CoinAmount, price, shown[i] + 1,
            [self = Ref(this), index = shown[i]](const std::string&) { self->BuyButtonClicked(index); });
        row.UnlimitedBanner->SetActive(pack.LifeTime > 0);
        row.UnlimitedHoursText->text = std::to_string(pack.LifeTime) + Texts::Get("hoursStr");
    }
    GetObject().Get<DialogFrame>()->Fit();
}

void BuyCoinsDialog::DoNotDisplayUnder(int coins)
{
    const std::vector<CoinData>& packs = SalesData::Instance().Coins;
    firstPack = 0;
    // Skips two packs at most and never steps past the last one. For a need of 3000, packs of
    // 1000, 2500 and 6000 give firstPack 2.
    while (firstPack < 2 && firstPack + 1 < int(packs.size()) && packs[firstPack].CoinAmount < coins)
        ++firstPack;
    Fill();
}

void BuyCoinsDialog::PlayDialogInAnimation()
{
    if (isDone)
        SimpleDialog::Close();
    else
        SimpleDialog::PlayDialogInAnimation();
}

void BuyCoinsDialog::BuyButtonClicked(int row)
{
    // Stays in force until BuyInStore has its answer, so a second tap can't start another purchase
    // meanwhile.
    DisableColliders();
    Task(BuyInStore(this, SalesData::Instance().Coins.at(row).PackageName));
}

Routine BuyCoinsDialog::BuyInStore(Ref<BuyCoinsDialog> self, std::string productId)
{
    PurchaseEnd end = co_await VisitStore(productId, CoinTable::Coins);
    // The dialog may have been destroyed during the visit; nothing of it may be touched then.
    if (!self) co_return;
    self->EnableColliders();
    if (end.result != PurchaseEnd::Result::Granted) co_return;
    self->itemsAdded = self->isDone = true;
    auto* thanks = DialogManager::Instance().ShowDialog<PurchaseSuccessDialog>(*DialogLibrary::PurchaseSuccessDialog);
    if (thanks) thanks->Init(end.goods, {});
}

void BuyCoinsDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // Emptied before the call, so the callback runs once at most.
    if (auto closed = std::exchange(onClosed, nullptr))
        closed(itemsAdded ? InventoryItemType::Coins : InventoryItemType::None);
}

void BuyCoinsDialog::Destroyed()
{
    // The reason is shared by all shop visits. Without this reset the next one would inherit it
    // unless it set its own.
    TriggerReason = STORE;
    SimpleDialog::Destroyed();
}

}  // namespace game
