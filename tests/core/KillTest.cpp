#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <random>

#include "game/core/database/Transaction.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "tests/Player.h"

using namespace game;
using Item = InventoryItemType;

namespace {

constexpr int Price = 19;

/// What the player has seen happen. The memory is shared, so that it outlives the killed game.
struct Seen {
    int wins, purchases;
    /// What the game has done since it started, also in the middle of things.
    std::atomic<int> steps;
};

struct KillTest : tests::Player {
    Seen* seen =
        static_cast<Seen*>(mmap(nullptr, sizeof(Seen), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));

    ~KillTest() override { munmap(seen, sizeof(Seen)); }

    /// Wins levels for 50 coins each and buys hammers until it is killed.
    [[noreturn]] void Play()
    {
        InventoryHelper& inventory = InventoryHelper::Instance();
        DatabaseManager& database = DatabaseManager::Instance();
        for (;;) {
            Transaction win;
            LevelHelper::Instance().SaveOrUpdateLevel(LevelHelper::Instance().GetHighestLevelUserWon() + 1, 10, 1);
            ++seen->steps;
            inventory.AddItemAmount(Item::Coins, 50, Sync::WithNext);
            ++seen->steps;
            win.Commit();
            ++seen->wins;
            for (bool bought = true; bought;) {
                Transaction purchase;
                bought = inventory.SpendItemIfPossible(Item::Coins, Price, Sync::WithNext);
                ++seen->steps;
                if (bought) inventory.AddItemAmount(Item::Hammer, 1, Sync::WithNext);
                ++seen->steps;
                purchase.Commit();
                if (bought) ++seen->purchases;
            }
            if (seen->wins % 50 == 0) database.Close();  // as in the background
        }
    }
};

TEST_F(KillTest, AKilledGameLosesAndDoublesNothing)
{
    // A longer run: KILLS=1000 build/test/tests/test_core --gtest_filter='KillTest.*'
    int kills = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 30;
    std::mt19937 chance(1);
    for (int i = 0; i < kills; ++i) {
        DatabaseManager::Instance().Close();  // a connection must not be shared with the child
        seen->steps = 0;
        pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) Play();
        for (int steps = int(chance() % 500); seen->steps < steps;)
            usleep(10);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        Restart();
        ASSERT_EQ(DatabaseManager::Instance().ExecuteQuery("PRAGMA integrity_check")[0].Text("integrity_check"), "ok");
        int wins = LevelHelper::Instance().GetHighestLevelUserWon();
        int hammers = InventoryHelper::Instance().GetItemAmount(Item::Hammer);
        ASSERT_EQ(InventoryHelper::Instance().CachedCoin(), wins * 50 - hammers * Price);
        // The last one may have been stored without being seen.
        ASSERT_THAT(wins - seen->wins, testing::AnyOf(0, 1));
        ASSERT_THAT(hammers - seen->purchases, testing::AnyOf(0, 1));
        seen->wins = wins;
        seen->purchases = hammers;
    }
    EXPECT_GT(seen->purchases, 0);
    std::printf("%d kills, %d levels won, %d hammers bought\n", kills, seen->wins, seen->purchases);
}

}  // namespace
