/*
 * Checks the drive tool, which plays the real game from a text script and answers each print
 * command with a line of JSON. Every test writes a script, runs it with Drive and looks at the
 * exit status, the answers and the error output. Some also write a level file, or read back a
 * picture, in the test's own folder. The answers are indexed in the order of the print commands,
 * so a print added to a script shifts those after it.
 */
#include <random>

#include "engine/drawing/Image.h"
#include "tests/drive/DrivenGame.h"

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;
using Json = nlohmann::json;

namespace {

using DriveTest = tests::DrivenGame;

TEST_F(DriveTest, SameSeedAndScriptGiveTheSameAnswers)
{
    // Five print commands give five answers. The script mixes touches, the back key and an hour's
    // pause, so that chance and time have room to make the two runs differ.
    const char* script =
        "wait 1\nprint objects\nprint texts\ntap 360 640\ndrag 100 100 600 900 0.3\nback\npause 3600\nwait 4\n"
        "print scene\nprint objects\nprint texts\n";
    Result first = Drive(script, "--seed 7"), second = Drive(script, "--seed 7");
    EXPECT_EQ(first.status, 0) << first.errors;
    ASSERT_EQ(first.Lines().size(), 5u);
    // Two empty answers would be equal too, so there must be something in them.
    EXPECT_FALSE(first.Lines()[0].empty());
    EXPECT_EQ(first.answers, second.answers);
}

TEST_F(DriveTest, TapsWhatAPlayerWouldTap)
{
    // A new player's first tap, and what he reads after it.
    Result result = Drive(
        "wait object Hand\nprint level\nwait 1\ntap cell 0 0\ntap cell 3 3\n"
        "wait object Continue\nwait 1\ntap object Continue\nwait rest\nprint level\n"
        "back\nwait 1\nprint scene\ntap object KeepPlaying\nwait 1\nprint scene\n");
    EXPECT_EQ(result.status, 0) << result.errors;
    ASSERT_EQ(result.Lines().size(), 4u);
    const int moves = result.Lines()[0]["moves"];
    // Two cells were tapped but one move was spent: the tap on 3 3 went without an answer.
    EXPECT_EQ(result.Lines()[1]["moves"], moves - 1) << "only the lit cubes answer";
    EXPECT_EQ(result.Lines()[2]["dialogs"], Json({"QuitLevelDialog"}));
    EXPECT_TRUE(result.Lines()[3]["dialogs"].empty());
}

TEST_F(DriveTest, WaitsLongerOnlyForWhatIsLate)
{
    // Plays the same wait twice between three prints and returns how long each took in the game's
    // own time, rounded to seconds. The first wait falls into the start, the second into the quiet
    // after it.
    const auto waits = [&](const std::string& late, const std::string& wait) {
        const std::string twice = "print scene\n" + wait + "\nprint scene\n" + wait + "\nprint scene\n";
        const std::vector<Json> lines = Drive("won 40\n" + twice, "--late " + late).Lines();
        const auto seconds = [&](int i) {
            return std::round(lines.at(i + 1)["utc"].get<double>() - lines[i]["utc"].get<double>());
        };
        return std::pair(seconds(0), seconds(1));
    };
    EXPECT_EQ(waits("0", "wait 5 100"), std::pair(5., 5.));
    // With files 4 seconds late, the first wait of 5 grows beyond 7 while the second stays at 5.
    // The last number of the command limits the extra time: with 1 instead of 100 the first wait
    // ends at 5 + 1 = 6.
    const auto [starting, resting] = waits("4", "wait 5 100");
    EXPECT_GT(starting, 7);
    EXPECT_EQ(resting, 5);
    EXPECT_EQ(waits("4", "wait 5 1").first, 6);
}

TEST_F(DriveTest, TheLevelsDialogNeverWaitsForItsPictures)
{
    // The scene is printed right before the dialog is waited for and right after, so the two times
    // tell how long it took to open.
    const std::string opens = "tap object LevelButton\nprint scene\nwait object PrelevelDialog\nprint scene\n",
                      closes = "wait 12\ntap object Close\nwait 1\n";
    const std::vector<Json> lines =
        Drive("won 40\nwait object ConsentOkButton\nwait 6\ntap object ConsentOkButton\nwait 1\n" + opens + closes +
                  opens + closes + "tap object SettingsButton\nwait object SettingsDialog\n" + closes + opens,
              "--late 4")
            .Lines();
    ASSERT_EQ(lines.size(), 6u);
    // Three openings give six answers, read in pairs: 0 and 1, 2 and 3, 4 and 5. The second comes
    // after the dialog was closed, the third after another dialog was open in between.
    for (std::size_t i = 0; i < lines.size(); i += 2)
        EXPECT_LT(lines[i + 1]["utc"].get<double>() - lines[i]["utc"].get<double>(), 0.1) << "opening " << i / 2;
}

TEST_F(DriveTest, TheGameEndsInALevelWithoutAWarning)
{
    Result result = Drive("wait object Hand\nquit\n", "--log");
    EXPECT_EQ(result.status, 0);
    EXPECT_THAT(result.errors, Not(HasSubstr("warning")));
}

TEST_F(DriveTest, TheListOfLandsCanBeClosedInAWindowOfAnyShape)
{
    // The window turns from upright to wide while the list is open. The button to close it must
    // still be within reach then.
    Result result = Drive(
        "won 40\nwait scene NewMapScene\nwait 6\ntap object ConsentOkButton\nwait 6\n"
        "tap object Land\nwait 2\nresize 1280 720\nwait 1\nprint scene\n"
        "tap object Close\nwait 2\nprint scene\n");
    EXPECT_EQ(result.status, 0) << result.errors;
    ASSERT_EQ(result.Lines().size(), 2u);
    EXPECT_EQ(result.Lines()[0]["dialogs"], Json({"EpisodeNavigationDialog"}));
    EXPECT_TRUE(result.Lines()[1]["dialogs"].empty());
}

TEST_F(DriveTest, PlaysALevelSource)
{
    // The board is written from the top down, while cells are counted from the bottom: the last
    // row, 2 2 1, is row 0 of the answer.
    std::ofstream(folder + "/level.txt") << "name Tiny\nmoves 5\ngoal redcubegoal 3\nstars 1 2 3\n"
                                            "group 1 ratio=100 columns=0,1,2 : 1*1 3*1\n"
                                            "board\n1 3 1\n3 1 3\n2 2 1\n";
    Result result = Drive("level " + folder + "/level.txt\nwait rest\nprint board\ntap cell 0 0\nwait rest\n" +
                          "print level\nprint board\n");
    ASSERT_EQ(result.status, 0) << result.errors;
    Json before = result.Lines()[0], level = result.Lines()[1], after = result.Lines()[2];
    EXPECT_EQ(before["cells"][0][0]["item"], "SolidColor2");
    // The tap on 0 0 takes the two neighbours of colour 2. One of 5 moves is spent, which leaves
    // 4, and of the goal of 3 one is left.
    EXPECT_EQ(level["moves"], 4);
    EXPECT_EQ(level["goals"][0]["left"], 1);
    EXPECT_EQ(after["cells"][0][0]["item"], before["cells"][1][0]["item"]) << "what was above has fallen";
    // The gaps at the top have been filled again, so every cell names an item.
    for (const Json& row : after["cells"])
        for (const Json& cell : row)
            EXPECT_TRUE(cell["item"].is_string()) << after;
}

TEST_F(DriveTest, AServerThatIsntThereIsToldAndTheGameGoesOn)
{
    Result result = Drive("won 40\nwait scene NewMapScene\nwait 3\nprint player\n", "--server http://127.0.0.1:1/");
    // A server that can't be reached must not end the game, just leave a hint in the error output.
    ASSERT_EQ(result.status, 0) << result.errors;
    EXPECT_EQ(result.Lines()[0]["highestLevel"], 40);
    EXPECT_THAT(result.errors, testing::HasSubstr("tools/server/run"));
}

TEST_F(DriveTest, TheBackKeyAsksBeforeTheMapIsLeftToo)
{
    std::ofstream(folder + "/level.txt") << "name Any\nmoves 2\ngoal yellowcubegoal 4\nstars 10 20 30\n"
                                            "group 1 : 2*1\nboard\n2 2 2 2\n1 1 1 1\n";
    // Back is pressed twice, first in the level and then on the map. Between them the level is
    // quit, the dialog about the loss closed and the consent given, since an open dialog would
    // take the second press.
    Result result =
        Drive("level " + folder + "/level.txt\nwait rest\nback\nwait 1\nprint scene\n" +
              "tap object Quit\nwait object LostDialog\nwait 2\ntap object Close\n" +
              "wait scene NewMapScene\nwait 3\ntap object ConsentOkButton\nwait 2\n" + "back\nwait 1\nprint scene\n");
    ASSERT_EQ(result.status, 0) << result.errors;
    EXPECT_EQ(result.Lines()[0]["dialogs"], Json({"QuitLevelDialog"}));
    EXPECT_EQ(result.Lines()[1]["dialogs"], Json({"QuitDialog"}));
}

TEST_F(DriveTest, ALevelIsLostBoughtBackLostAgainAndWonAtTheSecondTry)
{
    std::ofstream(folder + "/level.txt") << "name Two rows\nmoves 2\ngoal yellowcubegoal 4\nstars 10 20 30\n"
                                            "group 1 : 2*1\nboard\n2 2 2 2\n1 1 1 1\n";
    // The upper row consists of cubes that the goal doesn't ask for, and new ones of the same kind
    // fall in. This tap can therefore be repeated and costs a move each time without helping.
    const std::string wrong = "tap cell 0 1\nwait rest\n", offer = "wait object EgoDialog\nwait 2\n";
    // Two wrong taps use up both moves and bring the offer. Buying it gives 5 moves, which five
    // more wrong taps use up. This time the offer is declined and the level is lost. The new try
    // is won with a single tap, on the four yellow cubes of the lower row.
    Result result = Drive("level " + folder + "/level.txt\nwait rest\n" + wrong + wrong + offer +
                          "tap object Buy\nwait 2\nprint level\nprint player\n" + wrong + wrong + wrong + wrong +
                          wrong + offer + "tap object Close\nwait object LostDialog\nwait 2\nprint level\n" +
                          "tap object TryAgain\nwait 1\nwait rest\nprint level\ntap cell 0 0\n" +
                          "wait object WinDialog\nwait 4\nprint level\ntap object Continue\nwait 6\n" +
                          "print scene\nprint level\nprint player\n");
    ASSERT_EQ(result.status, 0) << result.errors;
    std::vector<Json> told = result.Lines();
    EXPECT_EQ(told[0]["moves"], 5);
    EXPECT_EQ(told[1]["coins"], 100);
    EXPECT_EQ(told[2]["state"], "lost");
    // The new try starts afresh with the level's own 2 moves and without the earlier score.
    EXPECT_EQ(told[3]["moves"], 2);
    EXPECT_EQ(told[3]["score"], 0);
    EXPECT_EQ(told[4]["state"], "won");
    EXPECT_EQ(told[4]["stars"], 3);
    EXPECT_EQ(told[5]["scene"], "GamePlayScene") << "the first level leads on to the second";
    EXPECT_EQ(told[6]["number"], 2);
    EXPECT_EQ(told[7]["highestLevel"], 1);
    EXPECT_EQ(told[7]["lives"], 2) << "one each for the level left, the lost try and the one in play";
}

/// Children do this all day.
TEST_F(DriveTest, TouchesAnywhereAndAtAnyTimeDoNoHarm)
{
    std::mt19937 chance(5);
    // Gives a number from 0 to end - 1. The generator has a fixed seed, so the script is the same
    // in every run and a failure can be repeated.
    auto below = [&](unsigned end) { return chance() % end; };
    std::ostringstream script;
    for (int i = 0; i < 1500; ++i) {
        // One step in 20 is the back key, and one in 100 of the others a pause. The rest are taps
        // at places instead of names, so they don't depend on which objects are there.
        if (below(20) == 0)
            script << "back\n";
        else if (below(100) == 0)
            script << "pause 100\n";
        else
            script << "tap " << below(720) << " " << below(1280) << "\n";
        // Waits between 0 and 1.4 seconds, so touches also fall into animations and changes of
        // scene.
        script << "wait " << 0.1 * below(15) << "\n";
    }
    Result result = Drive(script.str());
    EXPECT_EQ(result.status, 0);
    // Even a mere warning in the error output fails the test.
    EXPECT_EQ(result.errors, "");
}

TEST_F(DriveTest, TheWindowMayChangeItsSizeAtAnyTime)
{
    std::ofstream(folder + "/level.txt") << "name Two rows\nmoves 9\ngoal yellowcubegoal 4\nstars 10 20 30\n"
                                            "group 1 : 2*1\nboard\n2 2 2 2\n1 1 1 1\n";
    // The window becomes taller while a dialog is open, and then wider just a tenth of a second
    // before the tap. The tap must still find its cell, which the 8 moves left of 9 show.
    Result result = Drive("level " + folder + "/level.txt\nwait rest\nback\nwait 1\nresize 540 1260\n" +
                              "tap object KeepPlaying\nwait 1\nresize 768 1024\nwait 0.1\ntap cell 0 1\nwait rest\n" +
                              "print level\nprint texts\n",
                          "--size 540x960");
    ASSERT_EQ(result.status, 0) << result.errors;
    EXPECT_EQ(result.Lines()[0]["moves"], 8);
    const Json texts = result.Lines()[1];
    // Looks for the one label that hangs at a known corner. Leaving the loop without it is a
    // failure, so the test can't pass unnoticed when the label is missing.
    for (const Json& text : texts) {
        if (text["text"] != "Moves") continue;
        EXPECT_LT(text["x"], 200) << "the panel's left end";
        EXPECT_LT(text["y"], 100) << "the panel hangs from the upper edge";
        return;
    }
    FAIL() << texts;
}

TEST_F(DriveTest, ShotHasTheSizeAskedFor)
{
    Result result = Drive("wait 0.5\nshot " + folder + "/shot.png\n", "--size 300x500");
    EXPECT_EQ(result.status, 0) << result.errors;
    std::string png = Content("shot.png");
    ASSERT_THAT(png, StartsWith("\x89PNG"));
    // In a PNG the width and height stand at byte 16, four bytes each with the highest first:
    // 0x12c is 300 and 0x1f4 is 500. The length is given because the text contains zero bytes.
    EXPECT_EQ(png.substr(16, 8), std::string("\0\0\x01\x2c\0\0\x01\xf4", 8));
}

TEST_F(DriveTest, StripShowsTheNextFramesInOnePicture)
{
    Result result = Drive("wait 0.5\nstrip " + folder + "/strip.png 6 3 0 0 300 200\n", "--size 300x500");
    EXPECT_EQ(result.status, 0) << result.errors;
    engine::Image strip = engine::Image::Decode(Content("strip.png"), true);
    // Six pictures of 300 by 200 stand in two columns and three rows with gaps of 4: 2 * 300 + 4 =
    // 604 and 3 * 200 + 2 * 4 = 608.
    EXPECT_EQ(strip.width, 604);
    EXPECT_EQ(strip.height, 608);
    // The part asked for would reach from 10 to 310, beyond the width of 300, and is refused.
    EXPECT_EQ(Drive("strip " + folder + "/strip.png 2 1 10 0 300 200\n", "--size 300x500").status, 2);
}

TEST_F(DriveTest, CommandThatCannotBeDoneNamesItsLine)
{
    // Unknown commands, missing objects, too few or too many words and a negative time all count
    // as errors.
    for (const char* bad :
         {"dance", "tap object Nobody", "tap 1", "wait -1", "print moon", "wait scene Moon", "quit now"}) {
        Result result = Drive("# first\nwait 0.1\n" + std::string(bad) + "\nprint scene\n");
        EXPECT_EQ(result.status, 2) << bad;
        EXPECT_THAT(result.errors, HasSubstr("line 3: ")) << bad;
        EXPECT_EQ(result.answers, "") << bad;
    }
    // Nothing after quit or kill is carried out, so the unknown command there does no damage.
    EXPECT_EQ(Drive("quit\ndance\n").status, 0);
    EXPECT_EQ(Drive("kill\ndance\n").status, 0);
    EXPECT_EQ(Drive("", "--size huge").status, 2);
}

}  // namespace
