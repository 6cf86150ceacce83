/*
 * Follows a purchase from the tap to the goods, and checks that a payment is granted once even
 * when the shop closes, the program is killed or the database refuses the goods. The test plays
 * the player: `answer` decides what happens in the store, and `paid` counts the payments taken.
 * `Open` begins the program anew and gives the store two seconds to deliver what is still owed, so
 * a further `Open` shows whether a delivery is repeated.
 */
#include "engine/files/Preferences.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/purchases/HighestBundle.h"
#include "tests/FullDisk.h"
#include "tests/shop/Shopper.h"

using namespace game;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;
using Owned = InventoryItemType;
using Result = PurchaseEnd::Result;

namespace {

struct PurchaseTest : tests::Shopper {
    PurchaseTest()
    {
        StartWith([this] {
            PurchaseLink::completed.Listen([this](const CompletedPurchase& purchase) { counted.push_back(purchase); });
        });
    }
    // Belongs to the test and not to the program, so it goes on adding up through restarts.
    std::vector<CompletedPurchase> counted;
};

TEST_F(PurchaseTest, ABundleBringsAllThatItShows)
{
    Open();
    auto end = Buy(Bundle(25));
    EXPECT_EQ(end.result, Result::Granted);
    EXPECT_EQ(end.goods.Coins, 2000);
    EXPECT_EQ(Amount(Owned::Coins), 2000);
    for (Owned booster : BundlePackage::Boosters)
        EXPECT_EQ(Amount(booster), 5);
    // Six hours are 21600 seconds; the tolerance leaves room for time that passes after the grant.
    EXPECT_NEAR(LifeStatusHelper::Instance().GetUnlimitedLifeTime(), 6 * 3600, 5);
    EXPECT_TRUE(UserIdHelper::Instance().IsPaidUser);
    EXPECT_EQ(HighestBundle::Order(), 4);
    EXPECT_EQ(Preferences::GetInt("RemoveAds"), 1);
    EXPECT_EQ(Preferences::GetInt("PurchaseCount"), 1);
    ASSERT_EQ(counted.size(), 1u);
    EXPECT_EQ(counted[0].price, 24.99f);
    EXPECT_TRUE(counted[0].isFirst);

    // A smaller bundle must not lower the highest one: the order stays 4 while the count goes to
    // 2.
    Buy(Bundle(2));
    EXPECT_EQ(HighestBundle::Order(), 4);
    EXPECT_EQ(Preferences::GetInt("PurchaseCount"), 2);
    EXPECT_FALSE(counted.at(1).isFirst);
    EXPECT_TRUE(MapLinks::RetryAppliedWithoutAnyAction) << "until a screen has told the player";
}

TEST_F(PurchaseTest, CoinsComeFromTheListThatWasShown)
{
    Open();
    // The same product is worth 500 in one list and 550 in the other, so the table has to travel
    // with the purchase.
    Buy(Coins(5), CoinTable::BundleCoins);
    EXPECT_EQ(Amount(Owned::Coins), 500);
    Buy(Coins(5), CoinTable::Coins);
    EXPECT_EQ(Amount(Owned::Coins), 500 + 550);
    // Taken off the list between the payment and the delivery.
    answer = [](auto&) { SalesData::Instance().Coins.clear(); };
    // The hook runs before the store hears the choice. The list is already empty when the goods
    // are handed out, so the 14000 must have been noted when the purchase began.
    Buy(Coins(100), CoinTable::Coins);
    EXPECT_EQ(Amount(Owned::Coins), 500 + 550 + 14000);
}

TEST_F(PurchaseTest, NewCoinsAreShownWhenAScreenLetsThemGo)
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    auto shown = [&] { return inventory.CachedCoin() - inventory.DelayedCoins; };
    Open();
    Buyer& buyer = Start(Coins(5));
    int most = 0;
    // Samples the visible coins at each check, the last one included, so even a brief early rise
    // would show up in `most`.
    EXPECT_TRUE(RunUntil([&] {
        most = std::max(most, shown());
        return buyer.end.has_value();
    }));
    EXPECT_EQ(most, 0);
    EXPECT_EQ(Amount(Owned::Coins), 500);
    // The end of the purchase holds the new coins back from display. Letting go of it takes the
    // visible amount from 0 to 500, while the balance was 500 before.
    buyer.end.reset();
    EXPECT_EQ(shown(), 500);
}

TEST_F(PurchaseTest, WhoDoesNotPayGetsNothingAndCanTryAgain)
{
    EXPECT_EQ(Buy(Coins(2)).result, Result::Failed) << "the store is not open yet";
    Seconds(2);
    answer = [](auto& choice) { choice = StoreSheet::Answer::Cancelled; };
    EXPECT_EQ(Buy(Coins(2)).result, Result::Failed);
    answer = [](auto& choice) { choice = StoreSheet::Answer::Failed; };
    EXPECT_EQ(Buy(Coins(2)).result, Result::Failed);
    EXPECT_EQ(Buy("unknown").result, Result::Failed);
    SalesData::Instance().Coins.push_back({100, 7, 0, "new"});
    EXPECT_EQ(Buy("new", CoinTable::Coins).result, Result::Failed) << "the store doesn't know it yet";
    EXPECT_EQ(Amount(Owned::Coins), 0);
    EXPECT_EQ(Preferences::GetInt("RemoveAds"), 0);
    // With no hook set the store buys. This grant shows that the failures above have left no
    // purchase hanging.
    answer = {};
    EXPECT_EQ(Buy(Coins(2)).result, Result::Granted);
    EXPECT_EQ(Amount(Owned::Coins), 150);
}

TEST_F(PurchaseTest, ASecondTapBuysNothing)
{
    Open();
    // All three start before time moves on. While the first is under way, the same product and a
    // different one are both turned down.
    Buyer &first = Start(Coins(2)), &again = Start(Coins(2)), &other = Start(Bundle(2));
    Seconds(2);
    EXPECT_EQ(first.end->result, Result::Granted);
    EXPECT_EQ(again.end->result, Result::Failed);
    EXPECT_EQ(other.end->result, Result::Failed);
    EXPECT_EQ(Amount(Owned::Coins), 150);
}

TEST_F(PurchaseTest, WhatArrivesWithoutAShopIsGrantedAndToldOnce)
{
    Open();
    Start(Bundle(13)).GetObject().DestroyNow();  // the shop goes while the player pays
    Seconds(2);
    EXPECT_EQ(Amount(Owned::Coins), 1000);
    EXPECT_TRUE(MapLinks::RetryAppliedWithoutAnyAction);

    // Paid, and killed before the store could deliver.
    Start(Coins(80));
    // `paid` goes up right after the store has its answer, so the restart falls between payment
    // and delivery. The bundle above was payment number one.
    ASSERT_TRUE(RunUntil([this] { return paid == 2; }));
    Open();
    EXPECT_EQ(Amount(Owned::Coins), 1000 + 8000);
    EXPECT_EQ(counted.size(), 2u);
    // Nothing is owed any more, so the sum stays 9000.
    Open();
    EXPECT_EQ(Amount(Owned::Coins), 1000 + 8000);
}

TEST_F(PurchaseTest, WhatCannotBeStoredComesWithTheNextStart)
{
    Open();
    ASSERT_EQ(Amount(Owned::Coins), 0);
    // Makes the database refuse new inventory rows. The grant must then fail as a whole: no coins,
    // no completed purchase, and the payment left open for the next start.
    DatabaseManager::Instance().ExecuteUpdate(
        "create trigger full before insert on inventory begin select raise(abort, 'disk full'); end");
    EXPECT_EQ(Buy(Bundle(13)).result, Result::Failed);
    EXPECT_THAT(TakeErrors(), SizeIs(2));
    EXPECT_EQ(Amount(Owned::Coins), 0);
    EXPECT_THAT(counted, IsEmpty());
    DatabaseManager::Instance().ExecuteUpdate("drop trigger full");
    Open();
    EXPECT_EQ(Amount(Owned::Coins), 1000);
    EXPECT_EQ(counted.size(), 1u);
}

TEST_F(PurchaseTest, WhatIsOnlyInMemoryIsDeliveredAgain)
{
    Open();
    {
        tests::FullDisk full;
        EXPECT_EQ(Buy(Bundle(13)).result, Result::Granted);
        // Restarts while the disk is still full, so that what was granted in memory is lost. The
        // store has to deliver again, and the result is 1000 and not 2000.
        Restart();
    }
    Open();
    EXPECT_EQ(Amount(Owned::Coins), 1000);
    Open();
    EXPECT_EQ(Amount(Owned::Coins), 1000);
    EXPECT_THAT(TakeErrors(), Not(IsEmpty()));
}

TEST_F(PurchaseTest, PricesAreWrittenAsInTheirCountry)
{
    // The sign goes before or after the amount depending on the currency. Lower case is accepted,
    // an unknown code is written out behind the price, and no currency leaves the bare price.
    const struct {
        const char *currency, *price, *text;
    } cases[] = {{"usd", "1.99", "<size=78%>$</size> 1.99"}, {"GBP", "2", "<size=78%>£</size> 2"},
                 {"EUR", "2,50", "2,50 <size=78%>€</size>"}, {"TRY", "9", "9 <size=78%>TL</size>"},
                 {"JPY", "120", "120<size=78%>JPY</size> "}, {"", "5", "5"}};
    for (auto [currency, price, text] : cases)
        EXPECT_EQ(MorvexBillingHelper::CreatePriceText({.Currency = currency, .Price = price}), text);

    MorvexBillingHelper& billing = MorvexBillingHelper::Instance();
    EXPECT_EQ(billing.GetCostText(Bundle(7)), "6.99<size=78%>$</size> ") << "until the store has told its own";
    EXPECT_EQ(billing.GetCostText("unknown"), std::nullopt);
    EXPECT_EQ(billing.GetCachedCostText(Bundle(7)), std::nullopt);
    EXPECT_EQ(billing.PriceFor(Bundle(7)), "<size=78%>$</size> 6.99");
    // Stands for an earlier answer of the store. It outlives the restart and serves until `Open`
    // brings the current price.
    billing.SetProducts({{.Currency = "EUR", .Identifier = Bundle(7), .Price = "7,49"}});
    Restart();
    EXPECT_EQ(MorvexBillingHelper::Instance().PriceFor(Bundle(7)), "7,49 <size=78%>€</size>") << "as it was last time";
    Open();
    EXPECT_EQ(MorvexBillingHelper::Instance().PriceFor(Bundle(7)), "<size=78%>$</size> 6.99");
}

}  // namespace
