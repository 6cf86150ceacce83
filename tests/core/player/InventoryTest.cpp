/*
 * Checks the amounts of the player's items, their exchange with the backend and the report made
 * from them. The fixture catches the sync requests in a list instead of answering them. A test
 * replies by calling the stored function, and so decides how long a request is under way. This
 * matters because changes made meanwhile wait for the reply.
 */
#include <nlohmann/json.hpp>

#include "game/core/outward/PlayerLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/player/PlayerReport.h"
#include "tests/Player.h"

using namespace game;
using Item = InventoryItemType;

namespace {

struct InventoryTest : tests::Player {
    InventoryHelper& inventory = InventoryHelper::Instance();
    std::vector<std::function<void()>> requests;

    InventoryTest()
    {
        PlayerLink::sendInventory = [this](auto replied) { requests.push_back(replied); };
    }
    // The hook from the constructor refers to this fixture and must not outlive it. The new one
    // replies at once.
    ~InventoryTest() override
    {
        PlayerLink::sendInventory = [](auto replied) { replied(); };
    }
};

// The second SetInitialValues() adds nothing to the 200 coins. Spending too much or a negative
// amount is refused. Adding stays between 0 and the highest int: 0 - 5 gives 0, and one more than
// 2147483647 changes nothing.
TEST_F(InventoryTest, EarnsAndSpends)
{
    inventory.SetInitialValues();
    inventory.SetInitialValues();
    EXPECT_EQ(inventory.CachedCoin(), 200);
    EXPECT_EQ(inventory.GetItemAmount(Item::Life), 5);
    EXPECT_FALSE(inventory.SpendItemIfPossible(Item::Coins, 201, Sync::Soon));
    EXPECT_FALSE(inventory.SpendItemIfPossible(Item::Coins, -50, Sync::Soon));
    EXPECT_TRUE(inventory.SpendItemIfPossible(Item::Coins, 200, Sync::Soon));
    EXPECT_EQ(inventory.AddItemAmount(Item::Coins, -5, Sync::Soon), 0);
    EXPECT_EQ(inventory.AddItemAmount(Item::Coins, 2147483647, Sync::Soon), 2147483647);
    EXPECT_EQ(inventory.AddItemAmount(Item::Coins, 1, Sync::Soon), 2147483647);
    Restart();
    EXPECT_EQ(InventoryHelper::Instance().CachedCoin(), 2147483647);
}

TEST_F(InventoryTest, ChangesTravelTogether)
{
    inventory.AddItemAmount(Item::Hammer, 0, Sync::Soon);
    Seconds(5);
    EXPECT_EQ(requests.size(), 0u);

    inventory.AddItemAmount(Item::Hammer, 1, Sync::Soon);
    // The wait runs from the first change, and the second does not start it anew: nothing is sent
    // after 3.9 seconds, but one request for both after 4.1.
    Seconds(3.9);
    inventory.AddItemAmount(Item::Hammer, 1, Sync::Soon);
    EXPECT_EQ(requests.size(), 0u);
    Seconds(0.2);
    EXPECT_EQ(requests.size(), 1u);

    inventory.AddItemAmount(Item::Hammer, 1, Sync::Soon);  // waits for the reply
    Seconds(5);
    EXPECT_EQ(requests.size(), 1u);
    requests[0]();
    inventory.AddItemAmount(Item::Hammer, 1, Sync::Soon);
    // Sends at once, without waiting for the seconds to pass. The two changes after it share the
    // third request.
    inventory.ForceSyncServerNow();
    EXPECT_EQ(requests.size(), 2u);
    inventory.AddItemAmount(Item::Hammer, 1, Sync::Soon);
    requests[1]();  // is no reply to the sync that is still to come
    inventory.AddItemAmount(Item::Hammer, 1, Sync::Soon);
    Seconds(5);
    EXPECT_EQ(requests.size(), 3u);
}

TEST_F(InventoryTest, TheBackendsInventoryCounts)
{
    inventory.AddItemAmount(Item::PaintBrush, 2, Sync::WithNext);
    BackendInventory sent{.coins = 70, .hammer = 3, .userType = USER_TYPE_PAID, .life = 9};
    inventory.SyncInventoryFromBackend(sent, false);
    // The sync limits the 9 lives to 5 in the very object that was passed in.
    EXPECT_EQ(sent.life, 5);
    EXPECT_TRUE(inventory.AreThereUnsyncedItems());
    sent.life = 2;  // no refill runs: the count stands
    inventory.SyncInventoryFromBackend(sent, true);
    EXPECT_FALSE(inventory.AreThereUnsyncedItems());

    inventory.SetUserType(USER_TYPE_NAME_CHANGED, Sync::Known);
    EXPECT_TRUE(inventory.IsUserTypeExists(USER_TYPE_PAID | USER_TYPE_NAME_CHANGED));
    EXPECT_FALSE(inventory.IsUserTypeExists(USER_TYPE_3));

    LevelHelper::Instance().SaveOrUpdateLevel(4, 100, 1);
    // The report is compared as text, so the order of the keys counts too. Coins, lives and
    // hammers are those of the backend, while the 2 paint brushes, which it did not name, are
    // still the player's own.
    EXPECT_EQ(PlayerReport::Now().AsJson().dump(),
              R"({"highestLevel":4,"coins":70,"lives":2,"unlimitedSeconds":0,"boosters":{"anvil":0,"bomb":0,)"
              R"("boxingGlove":0,"dice":0,"discoBall":0,"extra5Moves":0,"hammer":3,"paintBrush":2,"rocket":0}})");
}

}  // namespace
