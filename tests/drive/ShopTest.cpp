/*
 * Buys coins in the shop, kills the game at different times after the payment and starts it twice
 * more to see that the coins were added once and the news was told once. All runs use the same
 * home, so each case continues from the coins of the one before.
 */
#include "game/core/database/SqliteDatabase.h"
#include "tests/drive/DrivenGame.h"

using Json = nlohmann::json;

namespace {

struct ShopTest : tests::DrivenGame {
    ShopTest()
    {
        // The first run creates the database. The won level is written between two runs, while no
        // game has the file open, and the second run answers the consent dialog so that it does
        // not cover the shop later.
        Play("");
        game::SqliteDatabase("", home + "/zodividode.db")
            .ExecuteUpdate("insert into Levels (levelNo, score, stars) values (1, 9000, 3)");
        Play("tap object ConsentOkButton\nwait 1\n");
    }
    /// On the map, where a server on this machine counts as a network even if it is not there.
    std::vector<Json> Play(const std::string& script)
    {
        Result played = Drive("wait 4\n" + script, "--server http://127.0.0.1:9/ --home " + home);
        if (played.status != 0) throw std::runtime_error(played.errors);
        return played.Lines();
    }

    const std::string home = folder + "/home";
};

TEST_F(ShopTest, APurchaseArrivesOnceAndIsToldOnceWheneverTheGameDies)
{
    const std::string buyTopOffer = "tap object ShopTab\nwait 2\ntap 360 400\nwait 2\ntap object StoreBuy\n";
    int coins = Play("print player\n")[0]["coins"];
    int offer = 200;  // for beginners; who has paid is shown the largest one first
    const struct {
        const char* dead;  // seconds after the payment
        const char* news;
    } cases[] = {{"0", "PurchaseRetryCompletedDialog"},
                 {"0.2", "PurchaseRetryCompletedDialog"},
                 {"0.5", "PurchaseRetryCompletedDialog"},
                 {"3", ""}};
    for (auto [dead, news] : cases) {
        SCOPED_TRACE(dead);
        Play(buyTopOffer + "wait " + dead + "\nkill\n");
        // The first purchase adds 200 and the later ones 10000 each, so the gains sum up to 200,
        // 10200, 20200 and 30200.
        coins += std::exchange(offer, 10000);
        // The first start expects the news and closes it only after the scene was printed; the
        // second expects no dialog and the same coins. Three seconds after the payment all is
        // settled before the kill, so neither start has news.
        for (const std::string& told : {std::string(news), std::string()}) {
            auto lines = Play("print player\nprint scene\n" +
                              (told.empty() ? "" : std::string("tap object Continue\nwait 1\n")));
            EXPECT_EQ(lines[0]["coins"], coins);
            EXPECT_EQ(lines[1]["dialogs"], told.empty() ? Json::array() : Json::array({told}));
        }
    }
}

}  // namespace
