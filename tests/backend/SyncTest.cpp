/*
 * Checks how progress and inventory are brought in line with the server, above all when the player
 * goes on while a request is under way. The tests change levels, coins or lives before and after
 * Send(), since the difference decides the result: what came before is part of what the server is
 * told, and what came after must survive the answer and stay marked as untold. A plain sync only
 * reports, whereas a full sync replaces the local state with the server's and adds the later
 * changes to it. The counts start from the initial inventory, with 200 coins and 5 lives.
 */
#include "game/backend/account/AccountCommands.h"
#include "game/backend/progress/AccountProgress.h"
#include "game/backend/progress/SyncCommands.h"
#include "game/backend/progress/SyncFullCommand.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "tests/backend/PlayedServer.h"

using namespace game;
using enum InventoryItemType;
using testing::ElementsAre;

namespace {

struct SyncTest : tests::PlayedServer {
    // These are fetched after the constructor of PlayedServer, which has started the game by then.
    InventoryHelper& inventory = InventoryHelper::Instance();
    LevelHelper& levels = LevelHelper::Instance();
    LifeStatusHelper& lives = LifeStatusHelper::Instance();

    SyncTest()
    {
        inventory.SetInitialValues();
        wire::SyncInventoryResponseMessage answer;
        answer.set_servertime(ServerTime());
        Answer(SYNC_INVENTORY_MSG, answer);
    }
    // The server counts in milliseconds. The cast comes first so that the product is calculated in
    // 64 bits.
    static std::int64_t ServerTime() { return std::int64_t(Start) * 1000; }

    /// What the server makes of a full sync.
    static wire::SyncFullResponseMessage Merged()
    {
        wire::SyncFullResponseMessage answer;
        answer.set_servertime(ServerTime());
        answer.mutable_inventory()->set_coins(500);
        answer.mutable_inventory()->set_hammer(1);
        answer.mutable_inventory()->set_life(3);
        // The highest level is not the last one, so code that takes the last would get 11 instead
        // of 12.
        for (int level : {10, 12, 11})
            answer.add_levelprogress()->set_levelno(level);  // without a score
        return answer;
    }
    template <class C>
    void Send(C command, typename C::Callback done = {})
    {
        BackendCaller::Instance().Send(Batch(std::move(command), std::move(done)));
    }
};

TEST_F(SyncTest, WhatChangesWhileItIsToldStaysUntold)
{
    levels.SaveOrUpdateLevel(1, 100, 1);
    levels.SaveOrUpdateLevel(2, 100, 1);
    Batch batch{SyncLevelCommand()};
    batch.Add(SyncInventoryCommand());
    BackendCaller::Instance().Send(std::move(batch));
    // These changes come after the batch was sent. Level 1 is told and done with, but level 2 has
    // a new score and level 3 is new, which leaves two; the 50 coins are open as well.
    levels.SaveOrUpdateLevel(2, 200, 2);
    levels.SaveOrUpdateLevel(3, 100, 1);
    inventory.SpendItemIfPossible(Coins, 50, Sync::WithNext);
    Seconds(1);
    EXPECT_EQ(levels.GetUnSyncedLevels().size(), 2u);
    EXPECT_TRUE(inventory.AreThereUnsyncedItems());
    // The clock is set from the time in the inventory answer, the only one here that carries a
    // time.
    EXPECT_TRUE(MorvexDateTime::IsSet());

    Batch again{SyncLevelCommand()};
    again.Add(SyncInventoryCommand());
    BackendCaller::Instance().Send(std::move(again));
    Seconds(1);
    EXPECT_FALSE(levels.AreThereUnSyncedLevelsCount());
    EXPECT_FALSE(inventory.AreThereUnsyncedItems());
    // The second batch tells what was left: 200 coins less 50 are 150.
    EXPECT_EQ(BodyOf<wire::SyncInventoryMessage>(SYNC_INVENTORY_MSG).inventory().coins(), 150);
    EXPECT_EQ(BodyOf<wire::SyncInventoryMessage>(SYNC_INVENTORY_MSG).inventory().life(), 5);
}

TEST_F(SyncTest, CoinsThatAreSpentWhileTheServerIsToldAreToldSoonAfter)
{
    delay = 2;
    // Nothing is sent by hand here: Sync::Soon itself has to bring both reports. The last one must
    // say 200 + 10 - 50 = 160, and nothing may stay untold after it.
    inventory.AddItemAmount(Coins, 10, Sync::Soon);
    Seconds(5);
    inventory.SpendItemIfPossible(Coins, 50, Sync::Soon);
    Seconds(10);
    EXPECT_EQ(BodyOf<wire::SyncInventoryMessage>(SYNC_INVENTORY_MSG).inventory().coins(), 160);
    EXPECT_FALSE(inventory.AreThereUnsyncedItems());
}

TEST_F(SyncTest, UnlimitedLivesThatAreBoughtMeanwhileAreKept)
{
    Send(SyncInventoryCommand());
    // Bought after the sync was sent, so its answer may neither take the hour, 3600 seconds, away
    // nor mark it as told.
    lives.AddUnlimitedLife(1);
    Seconds(1);
    EXPECT_NEAR(lives.GetUnlimitedLifeTime(), 3600, 5);
    EXPECT_TRUE(inventory.AreThereUnsyncedItems());

    Send(SyncFullCommand());
    Answer(SYNC_FULL_MSG, Merged());
    lives.AddUnlimitedLife(1);
    Seconds(1);
    // Just a lower bound: the hour bought during the full sync must survive an answer that knows
    // nothing of it, whatever becomes of the earlier one.
    EXPECT_GT(lives.GetUnlimitedLifeTime(), 3500);
}

TEST_F(SyncTest, AFullSyncBringsTheServersProgressAndKeepsWhatCameMeanwhile)
{
    levels.SaveOrUpdateLevel(5, 100, 1);
    // Added before the question, so the server's figure replaces it: these 7 hammers are gone
    // afterwards.
    inventory.AddItemAmount(Hammer, 7, Sync::WithNext);
    Answer(SYNC_FULL_MSG, Merged());
    FullSync end;
    Send(SyncFullCommand(), [&](auto& sync) { end = sync; });
    inventory.SpendItemIfPossible(Coins, 30, Sync::WithNext);
    inventory.AddItemAmount(Hammer, 2, Sync::WithNext);
    levels.SaveOrUpdateLevel(13, 100, 1);
    // The answer comes after 0.1 seconds. This stops soon after it, while the changes made in
    // between still count as untold.
    Seconds(0.2);
    EXPECT_TRUE(end.Succeeded);
    EXPECT_FALSE(end.ClientChosen);
    // The server's 500 coins less the 30 spent meanwhile, and below its 1 hammer plus the 2 added
    // meanwhile. Level 13, won meanwhile, stays above the server's 12.
    EXPECT_EQ(inventory.GetItemAmount(Coins), 470);
    EXPECT_EQ(inventory.GetItemAmount(Hammer), 3);
    EXPECT_EQ(inventory.GetItemAmount(Life), 3);
    EXPECT_EQ(levels.GetHighestLevelUserWon(), 13);
    EXPECT_TRUE(inventory.AreThereUnsyncedItems());
    EXPECT_EQ(FastPropertiesHelper::Instance().SyncId(), 1);
    Seconds(1);
    EXPECT_EQ(BodyOf<wire::SyncInventoryMessage>(SYNC_INVENTORY_MSG).inventory().coins(), 470) << "told at once";
}

TEST_F(SyncTest, AFullSyncAddsWhatTheServerSaysAndKeepsTheHighestLevel)
{
    wire::SyncFullResponseMessage answer = Merged();
    answer.mutable_deltainventory()->set_hammer(-3);
    answer.mutable_deltainventory()->set_life(4);
    answer.set_clientchosen(1);
    answer.mutable_inventory()->set_usertype(USER_TYPE_PAID);
    EXPECT_FALSE(AdvertLink::AreRemoved());
    answer.add_levelprogress()->set_levelno(1801);  // the server has none above 1800
    Answer(SYNC_FULL_MSG, answer);
    Send(SyncFullCommand(), [](auto& sync) { EXPECT_TRUE(sync.ClientChosen); });
    Seconds(1);
    // The server's 1 hammer and its change of -3 would be -2, so the amount stops at 0. In the
    // same way 3 lives and 4 more stop at 5.
    EXPECT_EQ(inventory.GetItemAmount(Hammer), 0);
    EXPECT_EQ(inventory.GetItemAmount(Life), 5);
    // Level 1801 is passed over, while the rest of the answer still counts.
    EXPECT_EQ(levels.GetHighestLevelUserWon(), 12) << "although it has no score";
    EXPECT_TRUE(AdvertLink::AreRemoved()) << "paid for on another device";
}

TEST_F(SyncTest, WhatOneFullSyncBringsIsNotAddedByTheNext)
{
    Answer(SYNC_FULL_MSG, Merged());
    delay = 100;  // the game was in the background meanwhile
    Send(SyncFullCommand());
    // Both are sent while the player has 200 coins. If the second took the rise to 500 for a
    // change made meanwhile, it would add 300 again and come to 800.
    Send(SyncFullCommand());
    Seconds(300);
    EXPECT_EQ(inventory.GetItemAmount(Coins), 500);
    EXPECT_EQ(inventory.GetItemAmount(Hammer), 1);
}

/// After a change of the account a level that began before the server was asked has taken a new player's life.
TEST_F(SyncTest, ALevelThatGoesOnMayGiveBackOnlyALifeOfThisAccount)
{
    Answer(SYNC_FULL_MSG, Merged());
    const struct {
        bool isAccountNew, isAskedBefore;
        int lives;
    } cases[] = {{false, false, 3}, {true, false, 3}, {true, true, 2}};
    // The cases follow one another for the same player. A life used before the question is covered
    // by the server's 3, one used after it is taken off and leaves 2. It is no longer at stake
    // just where the account is new and the level began before the question.
    for (auto [isAccountNew, isAskedBefore, left] : cases) {
        if (isAccountNew) AccountProgress::Await();
        if (isAskedBefore) Send(SyncFullCommand());
        ASSERT_TRUE(lives.UseLife());
        if (!isAskedBefore) Send(SyncFullCommand());
        Seconds(1);
        EXPECT_EQ(lives.GetNumberOfLives(), left);
        EXPECT_EQ(lives.IsLifeAtStake(), !isAccountNew || isAskedBefore);
    }
}

TEST_F(SyncTest, AnAnswerThatMakesNoSenseChangesNothing)
{
    levels.SaveOrUpdateLevel(5, 100, 1);
    // Each lacks something a full sync cannot do without: the time, the inventory, a believable
    // level, or everything.
    wire::SyncFullResponseMessage timeless = Merged(), poor = Merged(), far = Merged();
    timeless.clear_servertime();
    poor.clear_inventory();
    far.clear_levelprogress();
    far.add_levelprogress()->set_levelno(2'000'000'000);
    for (auto& answer : {timeless, poor, far, wire::SyncFullResponseMessage()}) {
        Answer(SYNC_FULL_MSG, answer);
        // Starts as true, so that a callback that never comes fails the test too.
        bool succeeded = true;
        Send(SyncFullCommand(), [&](auto& sync) { succeeded = sync.Succeeded; });
        Seconds(1);
        EXPECT_FALSE(succeeded);
        EXPECT_EQ(levels.GetHighestLevelUserWon(), 5);
        EXPECT_EQ(inventory.GetItemAmount(Coins), 200);
        EXPECT_EQ(FastPropertiesHelper::Instance().SyncId(), 0) << "the server still knows that it is not here";
    }
}

}  // namespace
