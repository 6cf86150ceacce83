/*
 * Checks the small key and value stores of the player: plain properties, once keys with a count,
 * properties that know whether they are synced, and the fast properties. The tests write and read
 * through the singletons, and the last one restarts and resets to see that the fast properties
 * follow the stored ones.
 */
#include "game/core/inbox/ResetManager.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/OnceDAO.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/core/stores/SimpleSyncPropertiesDAO.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct StoresTest : tests::Player {};

// Reading without a default leaves the store empty. The first default is stored, so the second
// one, "y", is ignored. The apostrophe in the key would end a text in SQL if it were pasted into
// the query.
TEST_F(StoresTest, OnlyADefaultIsStoredByReading)
{
    SimpleDbPropertyDao& store = SimpleDbPropertyDao::Instance();
    EXPECT_EQ(store.FindValueByKey("it's"), std::nullopt);
    EXPECT_EQ(store.CountAll(), 0);
    EXPECT_EQ(store.FindValueByKey("it's", "x"), "x");
    EXPECT_EQ(store.FindValueByKey("it's", "y"), "x");
    store.UpdateOrCreateValueByKey("it's", "z");
    EXPECT_EQ(store.FindValueByKey("it's"), "z");
    EXPECT_EQ(store.CountAll(), 1);
}

TEST_F(StoresTest, OnceKeysCountAndSaturate)
{
    OnceDataHelper& once = OnceDataHelper::Instance();
    once.IncreaseKeyBy("k", 3);
    EXPECT_FALSE(once.IsCompleted("k"));
    EXPECT_TRUE(once.IsCompleted("k", 2));
    // 3 + 2147483647 does not fit into an int, so the count stops at the highest value instead of
    // turning negative.
    once.IncreaseKeyBy("k", 2147483647);
    EXPECT_EQ(once.FindValue("k"), 2147483647);

    for (const char* key : {"ev_1a", "EV_1x", "ev21", "ev3"})
        once.CompleteKey(key);
    // The prefix works like an SQL LIKE pattern, where an underscore matches any character and
    // case does not count. So ev_1a, EV_1x and ev21 go, and k and ev3 are the two that stay.
    once.RemoveAllStartingWith("ev_1");
    EXPECT_EQ(OnceDAO::Instance().CountAll(), 2);

    once.PermanentCompleteKey("p");
    once.Reset();
    EXPECT_FALSE(once.KeyExists("k"));
    EXPECT_TRUE(once.IsPermanentCompleted("p"));
}

// A key that is not stored counts as synced, since there is nothing to send. The last argument
// marks a stored one as open with 0 and as synced with 1.
TEST_F(StoresTest, KeysKnowWhetherTheBackendHasThem)
{
    SimpleSyncPropertiesDAO& store = SimpleSyncPropertiesDAO::Instance();
    EXPECT_TRUE(store.IsKeySynced("k"));
    store.UpdateOrCreateValueByKey("k", "v", 0);
    EXPECT_FALSE(store.IsKeySynced("k"));
    store.UpdateOrCreateValueByKey("k", "v", 1);
    EXPECT_TRUE(store.IsKeySynced("k"));
}

TEST_F(StoresTest, FastPropertiesFollowWhatIsStored)
{
    FastPropertiesHelper& fast = FastPropertiesHelper::Instance();
    EXPECT_EQ(fast.SyncId(), 0);
    fast.SetSyncId(7);
    fast.SetIsInSocialTeam(true);
    // This is more than an int of 32 bits can hold, and it reads back as 0 rather than as a
    // cut-off number.
    fast.UpdateAskLifeAvailableTime(99999999999);
    EXPECT_EQ(fast.GetAskLifeAvailableTime(), 0);  // no time that fits
    Restart();
    EXPECT_EQ(fast.Instance().SyncId(), 7);
    EXPECT_TRUE(fast.IsInSocialTeam());
    ResetManager::Reset();
    EXPECT_EQ(fast.SyncId(), 0);
    EXPECT_FALSE(fast.IsInSocialTeam());
}

}  // namespace
