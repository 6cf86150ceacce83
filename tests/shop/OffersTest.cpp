/*
 * Plays the shop from the player's side: dialogs are opened from a level, an out-of-lives message
 * or the wheel, buttons are pressed, and the tests check what is offered, granted and paid. The
 * constructor sets up the shop and puts a scripted reply in place of the store's question to the
 * buyer. Offers reads the visible rows of the open dialog, and OffersFor first opens the coin shop
 * for a given shortfall. Many checks are sums over coins, so they depend on the starting balance
 * and on the contents of the packs.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "game/core/identity/Settings.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/tasks/Task.h"
#include "game/map/dialogs/MessageDialogs.h"
#include "game/map/wheel/WheelPanel.h"
#include "game/playscreen/dialogs/payment/BuyResourcesDialog.h"
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shop/RegisterShop.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/offers/BundleShopDialog.h"
#include "game/shop/offers/BuyCoinsDialog.h"
#include "game/shop/purchases/HighestBundle.h"
#include "game/shop/purchases/PurchaseHandler.h"
#include "game/shop/store/DevelopmentStore.h"
#include "tests/level/PlayScene.h"

using namespace engine;
using namespace game;
using namespace tests;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::Not;

namespace {

/// A player in a level, with the shop behind it. The store does what the test says.
class OffersTest : public PlayScene {
protected:
    OffersTest()
    {
        StartWith([this] {
            EventSender::Consume = [this](const EventData& event) { told.push_back(event); };
            // Purchases need an address to be set. With an empty one the shop answers with
            // NoConnectionDialog, which a test below makes use of.
            Settings::Set("AdministrationAddress", "http://localhost:1/");
            RegisterMessageDialogs();
            RegisterShop();
        });
        PurchaseHandler::Instance().Start();
        // The member is read when the store asks, not here, so a test can change the answer
        // between two purchases.
        DevelopmentStore::ask = [this](const BillingProduct&, auto answered) { answered(answer); };
        Seconds(1);
    }

    static std::string Id(const std::string& product) { return "com.klonkadoo.dazzrow." + product; }
    // Rows are pressed by their full product id. The two seconds let the store answer and the
    // resulting dialog open, so callers can press its buttons straight away.
    static void Buy(const std::string& product)
    {
        Press(Id(product));
        Seconds(2);
    }
    /// From above, without what all products have in common.
    static std::vector<std::string> Offers()
    {
        auto rows = DialogManager::Instance().GetActiveDialog()->GetObject().GetAll<OfferEntry>();
        // Rows the dialog has hidden are still among its children and must not count as offers.
        std::erase_if(rows, [](OfferEntry* row) { return !row->GetObject().IsActive(); });
        std::ranges::sort(rows, std::greater(), [](OfferEntry* row) { return row->GetObject().Position().y; });
        std::vector<std::string> ids;
        // Keeps what follows the last dot. An id without a dot stays whole, because npos + 1 is 0.
        for (OfferEntry* row : rows)
            ids.push_back(row->BundleId.substr(row->BundleId.rfind('.') + 1));
        return ids;
    }
    // Earlier dialogs are cleared first and the new one gets a second to open, since Offers reads
    // whichever dialog is active.
    static std::vector<std::string> OffersFor(int missingCoins)
    {
        DialogManager::Instance().ClearAll();
        LevelLinks::OpenCoinShop({"Hammer", missingCoins}, [](CoinShopVisit) {});
        Seconds(1);
        return Offers();
    }

    std::vector<EventData> told;
    StoreSheet::Answer answer = StoreSheet::Answer::Bought;
};

TEST_F(OffersTest, WhoCannotPayBuysCoinsAndHasWhatHeWanted)
{
    InventoryHelper().SetItemAmount(InventoryItemType::Coins, 30, Sync::WithNext);
    Play(Hopeless);
    LoseLevel();
    Press("Buy");
    ASSERT_TRUE(WaitForDialog("BuyCoinsBundleDialog"));
    // `told` is read after the sender has been started and disposed of, so by then it must have
    // handed over the event of the opened dialog. The 30 in that event is the balance the player
    // came with.
    EventSender::Start();
    EventSender::Dispose();
    EXPECT_THAT(told, Contains(AllOf(Field(&EventData::N, "BuyCoinsPopupOpened"), Field(&EventData::V, 30),
                                     Field(&EventData::St3, "EGO-1"))));

    answer = StoreSheet::Answer::Cancelled;
    Buy("2");
    EXPECT_EQ(OpenDialog(), "PurchaseFailedDialog");
    // The shop must still be open beneath the failure message, because the next Buy presses a row
    // in it.
    Press("Continue");
    answer = StoreSheet::Answer::Bought;
    Buy("2");
    ASSERT_EQ(OpenDialog(), "PurchaseSuccessDialog");
    Press("Continue");
    Seconds(1.5);
    EXPECT_TRUE(CanBeTapped());
    EXPECT_EQ(Level().MovesLeft(), 5);
    // The pack brings 150 and going on costs 100, which leaves 80. The cancelled try added
    // nothing, and the five moves are paid for without pressing Buy in the level again.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 30 + 150 - 100);
    EXPECT_EQ(BuyCoinsDialog::TriggerReason, "Store");
}

TEST_F(OffersTest, WhoBuysABundleForABoosterKeepsItsCoins)
{
    Play(Hopeless);
    InventoryHelper().SetItemAmount(InventoryItemType::Coins, 30, Sync::WithNext);
    auto* offer = DialogManager::Instance().ShowDialog<BuyResourcesDialog>(BuyResourcesDialog::Prefab);
    std::optional<InventoryItemType> bought;
    offer->SetResourceItem(InventoryItemType::Hammer, [&](InventoryItemType item) { bought = item; });
    offer->AddResources();
    Seconds(1);
    Buy("bundle7");
    Press("Continue");
    Seconds(1);
    EXPECT_EQ(bought, InventoryItemType::None) << "it isn't taken into the hand at once";
    EXPECT_EQ(InventoryHelper().GetItemAmount(InventoryItemType::Hammer), 1);
    // All 500 coins of the bundle stay with the player: the hammer came with it, so none is paid
    // for on top.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 530);
}

TEST_F(OffersTest, WhoGetsLivesWithABundlePaysForNoOthers)
{
    Play(Hopeless);
    // bundle13 brings 1000 coins but no lives, so the refill is still bought for 100 and 900
    // remain. bundle25 brings lives as well, so its 2000 coins must stay untouched.
    for (auto [product, coins] : {std::pair("bundle13", 1000 - 100), {"bundle25", 2000}}) {
        InventoryHelper().SetItemAmount(InventoryItemType::Coins, 0, Sync::WithNext);
        while (LifeStatusHelper::Instance().GetNumberOfLives() > 0)
            LifeStatusHelper::Instance().UseLife();
        bool goesOn = false;
        OutOfLivesDialog::CreateAndShowOutOfLivesDialog("map", [&] { goesOn = true; });
        Seconds(1);
        Press("Refill");
        ASSERT_TRUE(WaitForDialog("BuyCoinsBundleDialog"));
        Seconds(1);
        // The short list need not hold the wanted bundle; where there is a longer one, it is
        // opened first.
        if (Find("MoreOffers")) Press("MoreOffers");
        Seconds(1);
        Buy(product);
        Press("Continue");
        Seconds(1);
        EXPECT_TRUE(goesOn) << product;
        EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), 5) << product;
        EXPECT_EQ(InventoryHelper().CachedCoin(), coins) << product;
    }
}

TEST_F(OffersTest, TheWheelWaitsForTheShopAndTurns)
{
    Play(Hopeless);
    InventoryHelper().SetItemAmount(InventoryItemType::Coins, 0, Sync::WithNext);
    auto* wheel = DialogManager::Instance().ShowDialog<WheelPanel>(WheelPanel::Prefab);
    Seconds(1);
    Press("Spin");
    ASSERT_TRUE(WaitForDialog("BuyCoinsBundleDialog"));
    Buy("2");
    Press("Continue");
    // Spin is not pressed again: the purchase alone has to bring the wheel back to the front and
    // set it rolling.
    EXPECT_TRUE(RunUntil([&] { return OpenDialog() == "WheelPanel" && wheel->IsRolling(); }, 3));
}

TEST_F(OffersTest, TheShopSellsOnButTheBeginnersBundleOnce)
{
    Play(Hopeless);
    std::optional<CoinShopVisit> visit;
    LevelLinks::OpenCoinShop({"Life", 50}, [&](CoinShopVisit made) { visit = made; });
    Seconds(1);
    const std::string server = Settings::Get("AdministrationAddress", "");
    Settings::Set("AdministrationAddress", "");
    Buy("bundle2");
    EXPECT_EQ(OpenDialog(), "NoConnectionDialog");
    Press("Continue");
    Settings::Set("AdministrationAddress", server);
    Seconds(1);
    Buy("bundle2");
    Press("Close");
    Seconds(1);
    // bundle2 is not sold twice, so the pair of bundles moves up to 7 and 13, and after a purchase
    // the larger one leads.
    EXPECT_THAT(Offers(), ElementsAre("bundle13", "bundle7", "free_coin", "5", "10"));
    Buy("5");
    Press("Continue");
    Seconds(1);
    // The visit counts as one with a bundle although the last thing bought was a plain pack.
    EXPECT_EQ(visit, CoinShopVisit::BoughtBundle);
    // The player starts with 200, bundle2 adds 200 and pack 5 adds 500. The try without an address
    // adds nothing.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 200 + 200 + 500);
    EXPECT_EQ(InventoryHelper().GetItemAmount(InventoryItemType::Dice), 1);
}

/// As the shop beside the map does while this one is open.
Routine BuyElsewhere(std::string productId)
{
    // The id is a parameter by value, so the routine owns its text while it is suspended and the
    // caller's temporary is gone.
    co_await MorvexBillingHelper::Instance().StartPurchase(productId, CoinTable::BundleCoins);
}

TEST_F(OffersTest, TheBeginnersBundleGoesFromEveryShop)
{
    Play(Hopeless);
    EXPECT_THAT(OffersFor(0), Contains("bundle2"));
    // This purchase goes past the open dialog, which is not opened anew before its rows are read.
    // It has to drop the bundle on its own.
    Task(BuyElsewhere(Id("bundle2")));
    Seconds(2);
    EXPECT_THAT(Offers(), Not(Contains("bundle2")));
}

TEST_F(OffersTest, FreeCoinsAreLitAsSoonAsThereIsAVideoAlsoDuringAPurchase)
{
    bool hasVideo = false;
    AdvertLink::IsVideoReady = [&] { return hasVideo; };
    DevelopmentStore::ask = [&](const BillingProduct&, auto answered) {
        // The video turns up while the store is asking. A shop that looked for one just on
        // opening, or stopped looking during a purchase, would leave the row dark.
        hasVideo = true;
        answered(StoreSheet::Answer::Cancelled);
    };
    Play(Hopeless);
    ASSERT_THAT(OffersFor(0), Contains("free_coin"));
    // The row is on offer even without a video, just not in full white. These pointers are used
    // again after the purchase, so the same pictures must change colour.
    const auto pictures = Find("free_coin")->GetAll<SpriteRenderer>();
    auto areLit = [&] {
        return std::ranges::all_of(pictures, [](SpriteRenderer* picture) { return picture->color == White; });
    };
    EXPECT_FALSE(areLit());
    Buy("2");
    Press("Continue");
    Seconds(1);
    EXPECT_TRUE(areLit());
}

TEST_F(OffersTest, TheShortListFitsWhatIsMissingAndWhatWasBoughtBefore)
{
    Play(Hopeless);
    EXPECT_THAT(OffersFor(0), ElementsAre("bundle2", "bundle7", "free_coin", "2", "5"));
    // With 250 missing, the 200 coins of bundle2 and the 150 of pack 2 would not be enough, so
    // bundles and packs both start one size higher.
    EXPECT_THAT(OffersFor(250), ElementsAre("bundle7", "bundle13", "free_coin", "5", "10"));
    // The list now leads with the next bundle above the highest one bought, followed by that one.
    // Above bundle100 there is nothing, so it leads itself and bundle50 follows.
    HighestBundle::Update(Id("bundle13"));
    EXPECT_THAT(OffersFor(0), ElementsAre("bundle25", "bundle13", "free_coin", "10", "20"));
    HighestBundle::Update(Id("bundle100"));
    EXPECT_THAT(OffersFor(0), ElementsAre("bundle100", "bundle50", "free_coin", "40", "80"));

    SalesData& sales = SalesData::Instance();
    // Missing sales data takes away just its own rows: first the bundles go, then the packs, and
    // the free coins remain.
    sales.Bundles.clear();
    EXPECT_THAT(OffersFor(0), ElementsAre("free_coin", "2", "5"));
    sales.BundleCoins.clear();
    EXPECT_THAT(OffersFor(0), ElementsAre("free_coin"));
}

TEST_F(OffersTest, CoinPacksFillTheirRowsAndLeaveOutWhatIsMissingOrTooSmall)
{
    Play(Hopeless);
    auto show = [](int missing) {
        DialogManager::Instance().ClearAll();
        auto* dialog = DialogManager::Instance().ShowDialog<BuyCoinsDialog>(BuyCoinsDialog::Prefab);
        dialog->DoNotDisplayUnder(missing);
        Seconds(1);
        return Offers();
    };
    EXPECT_THAT(show(0), ElementsAre("1", "5", "10", "20", "50", "100"));
    // Pack 5 holds 550 coins in this dialog, less than the 600 missing, so the rows begin with 10.
    EXPECT_THAT(show(600), ElementsAre("10", "20", "50", "100"));
    UserIdHelper::Instance().IsPaidUser = true;
    SalesData::Instance().Coins.resize(3);
    // Three packs are left, and 1 drops out because it holds fewer than 101 coins. For a player
    // who has paid before, the larger pack comes first.
    EXPECT_THAT(show(101), ElementsAre("10", "5"));
    Buy("5");
    // The same product brings 500 coins when bought from the short list. The amount granted has to
    // follow the dialog in which it was bought.
    EXPECT_EQ(InventoryHelper().CachedCoin(), 200 + 550) << "as this dialog showed it";
}

}  // namespace
