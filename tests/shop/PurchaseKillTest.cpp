#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <nlohmann/json.hpp>
#include <random>

#include "engine/files/Preferences.h"
#include "game/core/database/DatabaseManager.h"
#include "tests/shop/Shopper.h"

using namespace game;
using Owned = InventoryItemType;

namespace {

struct PurchaseKillTest : tests::Shopper {
    /// How many purchases the store has taken money for.
    static int Paid()
    {
        auto books = nlohmann::json::parse(Files::Read(Files::HomeFolder() + "/store.json").value_or("{}"));
        return books.value("count", 0);
    }
    /// Plays until `play` ends or kills the game.
    template <class Play>
    static pid_t Fork(Play play)
    {
        DatabaseManager::Instance().Close();  // a connection must not be shared with the child
        pid_t child = fork();
        if (child != 0) return child;
        play();
        _exit(0);
    }
    /// False when the game ended by itself.
    static bool WasKilled(pid_t child)
    {
        int status = 0;
        waitpid(child, &status, 0);
        return WIFSIGNALED(status);
    }

    static void ExpectPaidIsGranted()
    {
        Open();
        int paid = Paid();
        ASSERT_EQ(Amount(Owned::Coins), paid * 2000);
        ASSERT_EQ(Amount(Owned::Hammer), paid * 5);
        ASSERT_EQ(Preferences::GetInt("PurchaseCount"), paid);
    }
};

TEST_F(PurchaseKillTest, AfterEachStepOfAPurchase)
{
    int steps = 0;
    for (bool killed = true; killed; ++steps) {
        killed = WasKilled(Fork([steps] {
            // Each step writes a line.
            Open();
            LogManager::Enabled = true;
            int left = steps;
            Log::AddListener([&left](LogLevel, const std::string&) {
                if (left-- == 0) raise(SIGKILL);
            });
            Buy(Bundle(25));
        }));
        SCOPED_TRACE("killed after step " + std::to_string(steps));
        ExpectPaidIsGranted();
        if (HasFatalFailure()) return;
    }
    EXPECT_GT(steps, 10);
    EXPECT_GT(Paid(), 5);
}

TEST_F(PurchaseKillTest, AtAnyMoment)
{
    // A longer run: KILLS=1000 build/test/tests/test_shop --gtest_filter='PurchaseKillTest.*'
    int kills = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 60;
    std::mt19937 chance(1);
    for (int i = 0; i < kills; ++i) {
        pid_t child = Fork([] {
            for (Open();;)
                Buy(Bundle(25));
        });
        usleep(useconds_t(chance() % 60000));
        kill(child, SIGKILL);
        ASSERT_TRUE(WasKilled(child));
        if (i % 4 == 3) ExpectPaidIsGranted();  // the others are made good by the next game, which is killed as well
        if (HasFatalFailure()) return;
    }
    ExpectPaidIsGranted();
    std::printf("%d kills, %d purchases\n", kills, Paid());
}

}  // namespace
