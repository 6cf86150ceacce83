/*
 * Plays one script against a live game, copies its home folder at moments on the way, then starts
 * the game from each copy and compares what the player has with what was seen. Two more tests
 * disturb the save with a held database lock and with a device clock that jumps. In the temporary
 * folder `new` is the template, `home` is what gets played and `kept0`, `kept1` and so on are the
 * copies. A test has to call `StartAsNewPlayer` before it plays, because nothing else fills
 * `home`.
 */
#include <sqlite3.h>

#include <algorithm>

#include "game/core/database/SqliteDatabase.h"
#include "tests/drive/Story.h"

namespace fs = std::filesystem;
using Json = nlohmann::json;
using tests::Story;

namespace {

struct RestartTest : tests::DrivenGame {
    /// What the player has, and what a start finds when the game dies here.
    struct Moment {
        Json seen, expected;
    };

    RestartTest()
    {
        // Level 7 has to be the costly one, because `WinTheFirstLevelWithBoosters` buys extra
        // moves there. The others are won by the first tap.
        for (int level = 1; level <= 12; ++level)
            tests::PutLevel(folder + "/new", level, level == 7 ? tests::CostlyLevel : tests::EasyLevel);
    }

    void StartAsNewPlayer() const
    {
        // Copying without an overwrite option fails on files that exist, so an earlier home has to
        // go first.
        fs::remove_all(folder + "/home");
        fs::copy(folder + "/new", folder + "/home", fs::copy_options::recursive);
    }

    /// Plays the story. As often as asked, on its way, keeps what a game that is killed there leaves behind.
    std::vector<Moment> PlayAndKeep(const Story& story, int count) const
    {
        tests::LiveGame game("--home " + folder + "/home");
        std::vector<Moment> kept;
        std::vector<std::string> commands;
        std::istringstream text(story.text);
        for (std::string line; std::getline(text, line);)
            commands.push_back(line);
        // `looks` spreads the copies evenly: of 1000 looks with a `count` of 20, look 50 gives 50
        // * 20 / 1000 = 1 while nothing is kept yet, so a copy is made; look 51 gives 1 again,
        // which now equals the number kept, and is skipped. The last look gives `count` itself, so
        // the last copy shows the end of the story.
        int lives = 5, looks = int(std::ranges::count(commands, "print player")), look = 0;
        Json scene;
        // `lives` only follows the player while no level is undecided, that is outside the play
        // scene or once the lost dialog is the single one open. Inside a level the last such
        // number stays the expected one.
        for (const std::string& line : commands) {
            game.Do(line);
            // The story prints the scene right before the player, and the game stands still
            // between an answer and the next command, so both belong to the same moment.
            if (line == "print scene") scene = game.Answer();
            if (line != "print player") continue;
            Json player = game.Answer(), expected = player;
            bool undecided = scene["scene"] == "GamePlayScene" && scene["dialogs"] != Json({"LostDialog"});
            if (!undecided) lives = player["lives"];
            expected["lives"] = lives;  // an unfinished level gives its life back
            if (++look * count / looks == int(kept.size())) continue;
            // Skips what a job has just renamed.
            std::string copy = "cp -r " + folder + "/home " + Kept(int(kept.size())) + " 2>" + folder + "/errors";
            // A file that vanishes under `cp` makes it report failure although the rest was
            // copied, so the status is not checked.
            [[maybe_unused]] int status = std::system(copy.c_str());
            kept.push_back({player, expected});
        }
        return kept;
    }
    std::string Kept(int moment) const { return folder + "/kept" + std::to_string(moment); }
};

TEST_F(RestartTest, AKilledGameStartsWithExactlyWhatThePlayerHad)
{
    Story story;
    story.Begin();
    story.WinUpTo(6);
    story.WinTheFirstLevelWithBoosters();
    for (int attempt = 0; attempt < 2; ++attempt) {
        story.StartFromMap("Rocket");
        story.Watch(6);
        story.GiveUp();
    }
    story.StartFromMap("Rocket");
    story.Win();
    story.Tap("object LevelButton");
    story.Tap("object Rocket");
    story.Tap("object Buy");  // three more
    story.Tap("object Play");
    story.Win();
    story.OpenChest("StarChest");
    story.Tap("object Continue", 5);  // the hammer is presented
    story.OpenChest("LevelChest");

    StartAsNewPlayer();
    // A longer run: KILLS=500 build/test/tests/test_drive --gtest_filter='RestartTest.*'
    int kills = std::getenv("KILLS") ? std::atoi(std::getenv("KILLS")) : 20;
    // The last moment is the end of the story, so the checks on it prove that the script really
    // won nine levels and opened both chests before the copies are judged.
    const std::vector<Moment> moments = PlayAndKeep(story, kills);
    const Json& end = moments.back().seen;
    ASSERT_EQ(end["highestLevel"], 9);
    ASSERT_GE(end["coins"], 20);  // from two chests
    ASSERT_EQ(end["lives"], 5);   // filled up by the star chest
    ASSERT_GE(end["boosters"]["rocket"], 2);
    ASSERT_GE(end["boosters"]["hammer"], 5);

    for (int i = 0; i < int(moments.size()); ++i) {
        SCOPED_TRACE("killed at moment " + std::to_string(i));
        // The number becomes the fraction of a second: moment 3 waits 0.3 and moment 12 waits
        // 0.12, so the second kill falls within the first second of a start.
        if (i % 3 == 0) Drive("wait 0." + std::to_string(i) + "\nkill\n", "--home " + Kept(i));  // again, as it starts
        Result again = Drive("wait scene StartScene\nprint player\n", "--home " + Kept(i));
        ASSERT_EQ(again.status, 0) << again.errors;
        ASSERT_EQ(again.Lines()[0], moments[std::size_t(i)].expected);
        game::SqliteDatabase database("", Kept(i) + "/zodividode.db");
        ASSERT_EQ(database.ExecuteQuery("PRAGMA integrity_check")[0].Text("integrity_check"), "ok");
        ASSERT_FALSE(fs::exists(Kept(i) + "/zodividode.db.damaged"));
    }
}

TEST_F(RestartTest, AnotherProcessThatHoldsTheSaveStopsNothing)
{
    Story story;
    story.Begin();
    story.WinUpTo(6);
    StartAsNewPlayer();
    Json end;
    {
        // `LiveGame` hands its options to a shell, which is why a redirection can be part of them.
        tests::LiveGame game("--home " + folder + "/home 2>" + folder + "/errors");
        std::istringstream text(story.text);
        // Declared after `game`, so it is destroyed first: the lock is gone before the game's
        // pipes close and its end is awaited.
        game::SqliteHandle other;
        int looks = 0, held = 0;
        for (std::string line; std::getline(text, line);) {
            game.Do(line);
            if (line.starts_with("print")) end = game.Answer();
            // 20 of every 30 seconds.
            if (line != "print player" || ++looks % 50 != 0) continue;
            // Looks are 0.2 seconds apart, so 50 of them are ten seconds. At look 50 and 100 the
            // lock is taken anew, at look 150 it is only let go.
            other.reset();
            if (looks / 50 % 3 == 0) continue;
            sqlite3* file = nullptr;
            sqlite3_open_v2((folder + "/home/zodividode.db").c_str(), &file, SQLITE_OPEN_READWRITE, nullptr);
            other.reset(file);
            held += sqlite3_exec(file, "begin immediate", nullptr, nullptr, nullptr) == SQLITE_OK;
        }
        // Taking the lock fails while the game itself is writing. Without enough successes the
        // test would have disturbed nothing.
        EXPECT_GT(held, 5);
    }
    Result again = Drive("wait scene StartScene\nprint player\n", "--home " + folder + "/home");
    EXPECT_EQ(end["highestLevel"], 6);
    EXPECT_EQ(again.Lines()[0], end) << Content("errors");
}

TEST_F(RestartTest, LivesComeBackWhateverTheClockDoes)
{
    constexpr double Start = 1767225600, Hour = 3600, Day = 24 * Hour;
    Story losses;
    losses.Begin();
    for (int life = 0; life < 5; ++life) {
        losses.StartFromMap();
        losses.Watch(6);
        losses.GiveUp();
    }
    // The runs share one home and build on each other's save, so their order matters. A life takes
    // half an hour: after five losses two pauses of 1800 seconds give 0, 1 and 2. The last run
    // starts 25.4 hours after the start of the one before by the device's clock, more than enough
    // for all five.
    const struct {
        const char* what;
        double start;  // by the device's clock
        std::string script;
        std::vector<int> lives;
    } runs[] = {
        {"five levels lost, then an hour",
         Start,
         losses.text + "print player\npause 1800\nprint player\npause 1800\n",
         {0, 1, 2}},
        {"at once", Start + 1.1 * Hour, "wait 5\n", {2}},
        {"the clock is set back by a day: what has passed of a life's half hour counts",
         Start - Day,
         "wait 10\nprint player\npause 1790\nprint player\nwait 11\n",
         {2, 3, 3}},
        {"back and forth while the game runs",
         Start - Day + 0.6 * Hour,
         "wait 5\nclock -7200\nwait 10\nprint player\nclock 600\nwait 5\nprint player\nclock -90000\nwait 5\n",
         {3, 3, 3}},
        {"the right time again", Start + 2 * Hour, "wait 5\n", {5}},
    };
    StartAsNewPlayer();
    for (const auto& run : runs) {
        SCOPED_TRACE(run.what);
        Result played = Drive(run.script + "print player\n",
                              "--home " + folder + "/home --utc " + std::to_string(std::int64_t(run.start)));
        ASSERT_EQ(played.status, 0) << played.errors;
        std::vector<Json> lines = played.Lines();
        std::vector<int> lives;
        // Only the last answers count, since the story of the losses prints many more before them.
        // With too few answers the start index wraps around, `lives` stays empty and the
        // comparison fails.
        for (std::size_t i = lines.size() - run.lives.size(); i < lines.size(); ++i)
            lives.push_back(lines[i]["lives"]);
        EXPECT_EQ(lives, run.lives);
    }
}

}  // namespace
