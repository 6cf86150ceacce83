/*
 * Plays adverts in the real game through scripts: a video that doubles a chest and an interstitial
 * after a won level. The constructor prepares a save with 50 won levels, and each Play starts the
 * game anew on the same home folder, so coins and consent carry over from one run to the next.
 */
#include "game/core/database/SqliteDatabase.h"
#include "tests/drive/Story.h"

using Json = nlohmann::json;

namespace {

/// A player who has come far enough for every kind of advert.
struct AdvertsTest : tests::DrivenGame {
    AdvertsTest()
    {
        tests::PutLevel(home, 51, tests::EasyLevel);
        // This first run creates the save, so that the database and its Levels table exist for the
        // rows below.
        Drive("wait 3\n", "--home " + home);
        game::SqliteDatabase save("", home + "/zodividode.db");
        for (int level = 1; level <= 50; ++level)
            save.ExecuteUpdate("insert into Levels (levelNo, score, stars) values (?, 9000, 3)", {level});
    }
    std::vector<Json> Play(const std::string& script)
    {
        Result played = Drive("wait 5\n" + script, "--home " + home);
        // The tests index into the answers, so a failed run must stop them here.
        if (played.status != 0) throw std::runtime_error(played.errors);
        return played.Lines();
    }

    const std::string home = folder + "/home";
};

TEST_F(AdvertsTest, AVideoDoublesAChestOnceHoweverTheGameEnds)
{
    int coins = Play("tap object ConsentOkButton\nwait 1\nprint player\n")[0]["coins"];
    const std::string watch =
        "tap object LevelChestIcon\nwait 4\ntap object Open\nwait 8\nprint player\n"
        "tap object Video\ntap object Video\nwait 4\n";
    // Back and a pause come while the video runs. If the chest held 50 and opening it led to 150
    // coins, the answers are 150, 150 and 200. The game is then killed with the advert still open,
    // and the next run must find 200, neither 150 nor 250.
    auto lines = Play(watch + "back\npause 60\nwait 1\nprint player\nwait 5\nprint player\nkill\n");
    const int opened = lines[0]["coins"], content = opened - coins;
    EXPECT_GT(content, 0);
    EXPECT_EQ(lines[1]["coins"], opened) << "not before its end";
    EXPECT_EQ(lines[2]["coins"], opened + content) << "before the advert is closed";
    EXPECT_EQ(Play("print player\n")[0]["coins"], opened + content);
}

TEST_F(AdvertsTest, AnInterstitialStandsBetweenALevelAndTheMap)
{
    auto lines = Play(
        "tap object ConsentOkButton\nwait 1\ntap object LevelButton\nwait 1\ntap object Play\nwait 6\n"
        "tap cell 0 0\nwait 12\ntap object Continue\nwait object CloseAdvert\nprint scene\n"
        "tap object CloseAdvert\nwait 6\nprint scene\nprint objects Advert\nback\nwait 1\nprint scene\n");
    EXPECT_EQ(lines[1]["scene"], "NewMapScene");
    EXPECT_TRUE(lines[2].empty());
    EXPECT_EQ(lines[3]["dialogs"], Json({"QuitDialog"})) << "the map answers again";
}

}  // namespace
