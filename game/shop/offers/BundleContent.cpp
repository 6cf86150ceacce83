/*
 * Builds the shop's rows once and then decides which of them are seen. Prepare makes them hidden,
 * ShowInitialEntries or ShowAllOffers picks and orders them, and LayOut places them and sizes the
 * scrolled part. A completed purchase may remove the beginners' bundle and repeats the current
 * view. Update fills in late prices and keeps the free row in step with the video, while
 * `isBlocked` holds it off during a purchase.
 */
#include "game/shop/offers/BundleContent.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/offers/rows/BundleEntry.h"
#include "game/shop/offers/rows/CoinsEntry.h"
#include "game/shop/purchases/HighestBundle.h"
#include "game/shop/purchases/MorvexBillingHelper.h"

namespace game {

namespace {

constexpr int FreeCoins = 25, FreeCoinsFlying = 5;
constexpr float FirstRowY = -0.5f, RoomForButton = 1.5f, LastGap = 0.4f;
constexpr float SlideFrom = 10, SlideSeconds = 0.5f, StaggerSeconds = 0.05f;
constexpr Color Grey{0.5f, 0.5f, 0.5f, 1};  // as buttons that are disabled

}  // namespace

BundleContent& BundleContent::Add(Screen& place)
{
    Screen window = place.Group({}, "Offers");
    auto& offers = window.GetObject().Add<BundleContent>();
    auto& area = window.GetObject().Add<Collider>();
    // A group of its own, so that the rows can scroll while the collider that marks the scroll
    // area stays with the window.
    Screen rows = window.At(0, 0).Group({}, "Rows");
    auto& scroll = window.GetObject().Add<VerticalScrollController>();
    scroll.ScrollArea = area;
    scroll.Content = rows.GetObject();
    offers.ScrollController = scroll;
    offers.content = rows;
    offers.MoreOffersButton =
        rows.At(0, 0).Button("MoreOffers", "wideBlue", Call(offers, &BundleContent::OnMoreOffersClick));
    offers.MoreOffersButton->GetObject().SetActive(false);
    return offers;
}

bool BundleContent::ShouldDisplayBeginnersBundle()
{
    return HighestBundle::Order() == 0;
}

void BundleContent::Init(OfferEntry::Click bundleClicked, OfferEntry::Click coinsClicked)
{
    onBundle = std::move(bundleClicked);
    onCoins = std::move(coinsClicked);
}

void BundleContent::Prepare()
{
    // The rows are given the click handlers and filtered by `needed` here, so both must be set
    // before. A second call would add the rows again.
    CreateEntries();
    // Whoever sold it: another shop may be open, and the game may have died before the last one told.
    PurchaseLink::completed.Listen(*this,
                                   [self = Ref(this)](const CompletedPurchase&) { self->MakePayerAndUpdateOffers(); });
}

void BundleContent::AddRow(Rows& rows, OfferEntry& row)
{
    // LayOut slides in rows that were inactive, so a row has to start hidden to get its entrance.
    row.Hide();
    rows.push_back(row);
}

void BundleContent::CreateEntries()
{
    const SalesData& sales = SalesData::Instance();
    Screen& list = *content;
    for (const BundlePackage& bundle : sales.Bundles) {
        // Compares addresses, so `bundle` must remain a reference: a copy would never match the
        // first entry.
        bool isForBeginners = &bundle == &sales.Bundles.front();
        if (bundle.Coins < needed || (isForBeginners && !ShouldDisplayBeginnersBundle())) continue;
        BundleEntry& row = BundleEntry::Add(list);
        row.SetContent(bundle, MorvexBillingHelper::Instance().PriceFor(bundle.BundleId), onBundle);
        AddRow(bundles, row);
    }
    // The free row isn't held to `needed`. That leaves `coins` with at least one row, which
    // FirstInitialOrder needs for its call of back().
    CoinsEntry& free = CoinsEntry::AddFree(list);
    free.SetContent("free_coin", FreeCoins, Texts::Get("Free"), 0,
                    [self = Ref(this)](const std::string&) { self->ClickFreeCoin(); });
    AddRow(coins, free);
    freeCoins = free;
    for (const CoinData& pack : sales.BundleCoins) {
        if (pack.CoinAmount < needed) continue;
        CoinsEntry& row = CoinsEntry::Add(list);
        row.SetContent(pack.PackageName, pack.CoinAmount, MorvexBillingHelper::Instance().PriceFor(pack.PackageName),
                       pack.No, onCoins);
        AddRow(coins, row);
    }
}

int BundleContent::FirstInitialOrder() const
{
    // The result is at most 5, so that the pair it starts ends at order 6. With nothing bought and
    // a smallest order of 1, it is 1 and the list shows 1 and 2; after order 3 it is 3; after
    // order 6 it is 5, for 5 and 6. If `needed` leaves 4 as the smallest, a player who bought
    // order 2 gets 4 and 5.
    constexpr int Last = 6;
    int bought = HighestBundle::Order();
    if (bought <= 1) ++bought;
    const Rows& sold = !bundles.empty() ? bundles : coins;
    int smallest = sold.back()->Order;
    // Order 0 is skipped, as it belongs to the free row and says nothing about size.
    for (const auto& row : sold)
        if (row->Order > 0) smallest = std::min(smallest, row->Order);
    return std::min(std::max(bought, smallest) + 1, Last) - 1;
}

void BundleContent::ShowInitialEntries()
{
    showsAll = false;
    int first = FirstInitialOrder();
    auto isShown = [&](const Ref<OfferEntry>& row) {
        return row == freeCoins || row->Order == first || row->Order == first + 1;
    };
    Rows rows;
    std::ranges::copy_if(bundles, std::back_inserter(rows), isShown);
    // Done before the coins are added, so that only the bundles change their order.
    if (!ShouldDisplayBeginnersBundle()) std::ranges::reverse(rows);
    std::ranges::copy_if(coins, std::back_inserter(rows), isShown);
    // If the short list already holds each row there is, the button for more has nothing to offer
    // and LayOut hides it.
    showsAll = rows.size() == bundles.size() + coins.size();
    LayOut(rows, true);
}

void BundleContent::ShowAllOffers(bool animated)
{
    showsAll = true;
    // A copy, because `bundles` itself has to keep the catalogue's order: MakePayerAndUpdateOffers
    // looks for the beginners' bundle at its front.
    Rows rows = bundles;
    if (!ShouldDisplayBeginnersBundle()) std::ranges::reverse(rows);
    rows.insert(rows.end(), coins.begin(), coins.end());
    LayOut(rows, animated);
}

void BundleContent::LayOut(Rows rows, bool animated)
{
    for (auto* all : {&bundles, &coins})
        for (auto& row : *all)
            if (std::ranges::find(rows, row) == rows.end()) row->Hide();
    float y = FirstRowY, delay = 0;
    for (auto& row : rows) {
        Object& object = row->GetObject();
        // Has to be read before Show, which makes the row active.
        bool slides = animated && !object.IsActiveSelf();
        // Ends a slide that is still running, which would otherwise go on moving the row after it
        // is placed anew.
        Tween::KillAll(object);
        row->Show();
        object.SetLocalPosition({slides ? SlideFrom : 0, y});
        if (slides) Tween::LocalMoveX(object, 0, SlideSeconds).SetEase(Ease::OutBack).SetDelay(delay);
        delay += StaggerSeconds;
        y -= row->Height;
    }
    MoreOffersButton->GetObject().SetActive(!showsAll);
    MoreOffersButton->GetObject().SetLocalPosition({0, y - RoomForButton / 2});
    // `y` is negative by now, so subtracting it adds the rows' height. Two rows of height 2 leave
    // y at -4.5, which gives 4.9, or 6.4 with room for the button.
    contentHeight = LastGap - y + (showsAll ? 0 : RoomForButton);
    ScrollController->SetContentSize(contentHeight, false);
}

void BundleContent::OnMoreOffersClick()
{
    ShowAllOffers(true);
}

void BundleContent::MakePayerAndUpdateOffers()
{
    const SalesData& sales = SalesData::Instance();
    // Nothing to do while no bundle has been bought, or when the beginners' row is already gone or
    // was never made, as `needed` can leave it out.
    if (ShouldDisplayBeginnersBundle() || bundles.empty() ||
        bundles.front()->BundleId != sales.Bundles.front().BundleId)
        return;
    bundles.front()->GetObject().Destroy();
    bundles.erase(bundles.begin());
    // Keeps the view that the player had; otherwise a purchase would fold an opened list up again.
    if (showsAll)
        ShowAllOffers(false);
    else
        ShowInitialEntries();
}

void BundleContent::ClickFreeCoin()
{
    // Captures the row and not the list, so the coins are granted even if the shop has closed
    // during the video. Only the place where the flight starts depends on the row.
    AdvertLink::ShowVideo([row = freeCoins] {
        CoinsOnTheWay flying(FreeCoins);
        InventoryHelper::Instance().AddItemAmount(InventoryItemType::Coins, FreeCoins, Sync::Soon);
        if (auto* flights = MapUIAnimationController::InstanceOrNull())
            flights->StartCoinCollectAnimation(flying, FreeCoinsFlying,
                                               row ? row->CoinsText->GetObject().Position() : Vec3{});
    });
}

void BundleContent::SetScrollArea(Vec2 size)
{
    ScrollController->ScrollArea->size = size;
    ScrollController->SetContentSizeInPlace(contentHeight, false);
}

void BundleContent::DisableColliders()
{
    // Without this, Update would make the free row's button clickable again in the next frame.
    isBlocked = true;
    for (auto* rows : {&bundles, &coins})
        for (auto& row : *rows)
            row->DisableColliders();
    MoreOffersButton->CanBeClicked = false;
}

void BundleContent::EnableColliders()
{
    isBlocked = false;
    for (auto* rows : {&bundles, &coins})
        for (auto& row : *rows)
            row->EnableColliders();
    MoreOffersButton->CanBeClicked = true;
}

// The exchange returns the old state and stores the new one, so the prices are rewritten just in
// the frame in which the store becomes ready.
void BundleContent::Update()
{
    // The store may tell its prices late.
    if (!std::exchange(hasStorePrices, MorvexBillingHelper::Instance().IsReady()) && hasStorePrices)
        for (auto* rows : {&bundles, &coins})
            for (auto& row : *rows)
                if (row != freeCoins) row->PriceText->text = MorvexBillingHelper::Instance().PriceFor(row->BundleId);
    // The free coins wait until there is a video. All that is on their row is grey meanwhile.
    if (!freeCoins || isBlocked) return;
    const bool isReady = AdvertLink::IsVideoReady();
    freeCoins->Button->CanBeClicked = isReady;
    // Colours change only when readiness does. `isFreeLit` starts as true, so the first frame
    // without a video turns the row grey.
    if (std::exchange(isFreeLit, isReady) == isReady) return;
    for (auto* picture : freeCoins->GetObject().GetAll<SpriteRenderer>())
        picture->color = isReady ? White : Grey;
}

}  // namespace game
