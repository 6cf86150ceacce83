/*
 * Tests the text messages that pass between the game and the billing plug-in, then a whole
 * purchase through the editor's proxy. The fixture's store gets a function that records each
 * outgoing call in place of a native one. For the other direction the tests play the plug-in and
 * hand messages to NativeCallPurchaseSuccess, which end up as purchases in `delivered` or as
 * failures in `failed`.
 */
#include "game/core/Base64.h"
#include "game/shop/native/AndroidBillingProxy.h"
#include "game/shop/native/EditorBillingProxy.h"
#include "tests/shop/Shopper.h"

using namespace game;
using testing::AnyOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using Fields = StringHelper::Fields;

namespace {

struct NativeStoreTest : tests::Shopper {
    // Declared before the store, so that it exists if the store calls the recording function while
    // it is being constructed.
    std::vector<std::string> calls;
    AndroidBillingProxy store{[this](const std::string& method, const std::string& argument) {
                                  calls.push_back(method + " " + argument);
                                  return "";
                              },
                              {BillingConfig::Market::Amazon}};
    std::vector<BillingPurchase> delivered;
    std::vector<BillingFailure> failed;

    NativeStoreTest()
    {
        store.OnPurchaseSuccess.Listen([this](const BillingPurchase& purchase) { delivered.push_back(purchase); });
        store.OnPurchaseFail.Listen([this](const BillingFailure& failure) { failed.push_back(failure); });
    }
    static std::string Message(const Fields& fields) { return StringHelper::ToStringRepresentation(fields); }
};

TEST_F(NativeStoreTest, MessagesKeepTheirFields)
{
    // A separator inside a field, a missing field, an empty one and a character of several bytes
    // are what a plain join would spoil.
    const Fields fields{"a|b", std::nullopt, "", "€"};
    EXPECT_EQ(StringHelper::ToObjectsFromStringRepresentation(Message(fields)), fields);
    // A missing field travels as this text, so a real field with the same text cannot be told from
    // it.
    EXPECT_EQ(Message({std::nullopt}), Message({"__null__"}));
    // Missing padding, data after the padding, a character outside the alphabet, leftover bits
    // that are not zero, and a good field before a bad one: each spoils the whole message, and no
    // partial list comes back.
    for (const char* broken : {"YQ", "YQ==YQ==", "a b=", "YR==", "YQ==|*"})
        EXPECT_EQ(StringHelper::ToObjectsFromStringRepresentation(broken), std::nullopt) << broken;

    EXPECT_EQ(StringHelper::ToErrorCodeFromString("1"), ErrorCode::UserCancelled);
    EXPECT_EQ(StringHelper::ToErrorCodeFromString("7"), ErrorCode::UnknownError);
    EXPECT_EQ(StringHelper::ToErrorCodeFromString("x"), ErrorCode::UnknownError);

    store.InitializeBilling();
    store.StartPurchase("shoes", "red");
    EXPECT_THAT(calls, ElementsAre("getBillingProxy BillingProxy", "initializeBilling Amazon",
                                   "startPurchase " + Message({"shoes", "red"})));
}

TEST_F(NativeStoreTest, ABrokenMessageGivesNothingAndTellsNoSecret)
{
    const Fields good{"id1", "shoes", "red", "RECEIPT", "SIGNATURE", "true"};
    store.NativeCallPurchaseSuccess(Message(good));
    ASSERT_EQ(delivered.size(), 1u);
    EXPECT_EQ(delivered[0].TransactionId, "id1");
    EXPECT_TRUE(delivered[0].Retry);
    EXPECT_THAT(TakeLog(), IsEmpty());

    // One field too few, a tail that cannot be decoded and an empty transaction id: each is
    // reported as a failure, and nothing more is delivered.
    store.NativeCallPurchaseSuccess(Message({good.begin(), good.end() - 1}));
    store.NativeCallPurchaseSuccess(Message(good) + "*");
    store.NativeCallPurchaseSuccess(Message({"", "shoes", "red", "RECEIPT", "SIGNATURE", "true"}));
    EXPECT_EQ(delivered.size(), 1u);
    EXPECT_EQ(failed.size(), 3u);
    // The receipt is looked for in its encoded form as well, because a raw message copied into the
    // log would carry it that way.
    EXPECT_THAT(TakeLog(), Each(Not(AnyOf(HasSubstr("RECEIPT"), HasSubstr(Base64::Encode("RECEIPT"))))));
    // Three failures make two errors, so the number of errors does not tell how many messages were
    // refused.
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(NativeStoreTest, ThePlugInSellsToo)
{
    // The factory is replaced before PurchaseHandler starts, so the purchase below goes through
    // the proxy all the way to the inventory.
    StartWith([] { PurchaseHandler::MakeStore = [] { return std::make_unique<EditorBillingProxy>(); }; });
    PurchaseHandler::Instance().Start();
    Seconds(8);
    TakeErrors();  // it delivers something old that nobody knows
    MorvexBillingHelper& billing = MorvexBillingHelper::Instance();
    EXPECT_EQ(billing.GetBillingProduct(Coins(5))->Price, "30");
    EXPECT_EQ(Buy(Coins(5)).result, PurchaseEnd::Result::Granted);
    EXPECT_EQ(Amount(InventoryItemType::Coins), 500);
}

}  // namespace
