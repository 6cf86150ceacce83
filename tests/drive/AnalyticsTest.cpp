/*
 * Plays a long story in the real game and compares the analytics events it logs with an expected
 * text. The fixture gives the game a data folder of its own with logging switched on, and Events
 * picks the events out of the error output. The test then shortens each event to one line and
 * compares the whole as one string, so a missing, extra or misplaced event fails it.
 */
#include "tests/drive/Story.h"

using namespace tests;

namespace {

/// A game whose log is on, and what its analytics told there.
struct ReportedGame : DrivenGame {
    std::string data = folder + "/data", home = folder + "/home";

    ReportedGame()
    {
        namespace fs = std::filesystem;
        fs::create_directories(data);
        // Links stand in for copies: the folder differs from the real one just in the settings
        // written below.
        for (const auto& entry : fs::directory_iterator(fs::path(DRIVE).parent_path() / "data"))
            fs::create_symlink(entry.path(), fs::path(data) / entry.path().filename());
        std::ofstream(data + "/settings.json") << R"({"Logging": "on"})";
    }

    std::vector<Json> Events(const Story& story) const
    {
        Result played = Drive(story.text, "--server http://127.0.0.1:9/ --data " + data + " --home " + home);
        // A failed run is noted but not fatal here, and the events told until then are still
        // returned.
        EXPECT_EQ(played.status, 0) << played.errors;
        std::vector<Json> events;
        std::istringstream log(played.errors);
        constexpr std::string_view Mark = "EventSender:{";
        for (std::string line; std::getline(log, line);)
            if (auto start = line.find(Mark); start != line.npos)
                events.push_back(Json::parse(line.substr(start + Mark.size() - 1)));
        return events;
    }
};

TEST_F(ReportedGame, TellsWhatAPlayerDoes)
{
    // Level 7 alone is costly. The others are won with ease, so the story can move on quickly.
    for (int level = 1; level <= 10; ++level)
        PutLevel(home, level, level == 7 ? CostlyLevel : EasyLevel);
    Story story;
    story.Begin();
    story.Tap("object ShopTab", 2);
    story.Tap("360 400", 2);  // the first offer
    story.Tap("object StoreBuy", 6);
    story.Tap("object Continue", 6);
    story.Tap("object MapTab", 2);
    story.WinUpTo(6);
    story.WinTheFirstLevelWithBoosters();
    story.StartFromMap("Rocket");
    story.Watch(6);
    story.GiveUp();
    story.StartFromMap();
    story.Win();
    story.StartFromMap();
    story.Win();
    story.OpenChest("StarChest");
    story.Tap("object Continue", 5);  // the hammer is presented
    story.OpenChest("LevelChest");
    std::string told;
    for (const Json& event : Events(story)) {
        const Json& data = event["data"];
        if (event["event"] == "ServerError") continue;  // there is none
        // The end of a level is told in a form of its own, with just its level and result.
        if (event["st1"] == "level_end") {
            told += "End of " + data["level"].dump() + " with " + data["result"].dump() + "\n";
            continue;
        }
        told += event["event"].get<std::string>() + " " + event["l"].dump();
        // The value and the two texts are left out when they aren't set. A purchase has them all:
        // at level 3, value 200, texts 1.99 and USD, it becomes "PurchaseSuccess 3 200 1.99 USD".
        if (!event["v"].is_null()) told += " " + event["v"].dump();
        for (const char* text : {"st2", "st3"})
            if (event[text] != "") told += " " + event[text].get<std::string>();
        told += "\n";
    }
    // Levels 1 and 2 start by themselves, the later ones from the map. Level 8 appears twice,
    // since the first try is given up and ends with -1. The booster is told after the start of the
    // level it is used in.
    EXPECT_EQ(told, R"(LevelStart 1 1 Automatic Easy
End of 1 with 3
LevelStart 2 2 Automatic Easy
End of 2 with 3
ConsentPopup 3 1
PurchaseSuccess 3 200 1.99 USD
LevelStart 3 3 Map Easy
End of 3 with 3
LevelStart 4 4 Map Easy
End of 4 with 3
LevelStart 5 5 Map Easy
End of 5 with 3
LevelStart 6 6 Map Easy
End of 6 with 3
LevelStart 7 7 Map Costly
SpendingSuccess 7 100 EGO-1
End of 7 with 0
LevelStart 8 8 Map Easy
BoosterUse 8 8 Rocket Easy
End of 8 with -1
LevelStart 8 8 Map Easy
End of 8 with 3
LevelStart 9 9 Map Easy
End of 9 with 3
StarChest 10
ZiboChest 10
)");
}

}  // namespace
