#include "tests/drive/Story.h"

using namespace tests;
using testing::ElementsAre;

namespace {

/// A game whose log is on, and what its analytics told there.
struct ReportedGame : DrivenGame {
    std::string data = folder + "/data", home = folder + "/home";

    ReportedGame()
    {
        namespace fs = std::filesystem;
        fs::create_directories(data);
        for (const auto& entry : fs::directory_iterator(fs::path(DRIVE).parent_path() / "data"))
            fs::create_symlink(entry.path(), fs::path(data) / entry.path().filename());
        std::ofstream(data + "/settings.json") << R"({"Logging": "on"})";
    }

    std::vector<Json> Events(const Story& story) const
    {
        Result played = Drive(story.text, "--data " + data + " --home " + home);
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
    for (int level : {1, 2, 3})
        PutLevel(home, level, EasyLevel);
    Story story;
    story.Begin();
    story.StartFromMap();
    story.Win();
    std::vector<std::string> told;
    for (const Json& event : Events(story))
        told.push_back(event["event"].get<std::string>() + " " + event["l"].dump());
    EXPECT_THAT(told, ElementsAre("LevelStart 1", "_custom null", "LevelStart 2", "_custom null", "ConsentPopup 3",
                                  "LevelStart 3", "_custom null"));
}

}  // namespace
