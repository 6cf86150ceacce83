/*
 * Downloads a set of levels from a local test server and checks what ends up in the folder and in
 * the list read from it. The test packs the archive first, then starts the server, points the
 * settings at its address and restarts the program. Run turns the calls that report through a
 * callback into plain calls that return the message.
 */
#include "game/core/jobs/SimpleZip.h"
#include "game/shell/levelloader/OnlineLevels.h"
#include "tests/Player.h"
#include "tests/Server.h"

using namespace engine;
using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct LevelLoaderTest : tests::Player {
    /// What the call says when it has ended.
    static std::string Run(void (*download)(OnlineLevels::Done))
    {
        std::string told;
        download([&](const std::string& message) { told = message; });
        // Keeps the program running until a message arrives. If none comes within the limit, the
        // result is empty and the caller's expectation fails.
        RunUntil([&] { return !told.empty(); }, 5);
        return told;
    }
    void UseAdministration(const tests::Server& server)
    {
        // The settings are written after the data was emptied and before the restart, so that the
        // restarted program finds the address.
        UseEmptyData();
        Files::Write(Files::DataFolder() + "/settings.json", R"({"AdministrationAddress": ")" + server.Url() + R"("})");
        Restart();
    }
};

TEST_F(LevelLoaderTest, DownloadsTestLevels)
{
    std::string packed = Files::HomeFolder() + "/packed";
    Files::Write(packed + "/desc.json", "");
    Files::MakeFolder(packed);
    // The entries are out of order on purpose. b.txt is listed but not packed, and one name leads
    // out of the folder.
    Files::Write(packed + "/desc.json", R"({"list": [{"fileName": "b.txt", "description": "2 Hard"},
        {"fileName": "../../secret", "description": "3 Odd"}, {"fileName": "a.txt", "description": "1 Marketing"}]})");
    Files::Write(packed + "/a.txt", "level");
    ASSERT_EQ(SimpleZip::compressTwoFiles(packed + "/desc.json", packed + "/a.txt", packed + "/all.zip", 6), 0);
    // The archive is read once, when the server is made; any request but the one for /online gets
    // a 404.
    tests::Server server([content = *Files::Read(packed + "/all.zip")](const std::string& request) {
        return request.starts_with("GET /online ") ? tests::Server::Ok(content)
                                                   : tests::Server::Ok("", "", "404 Not Found");
    });
    UseAdministration(server);
    Files::MakeFolder(OnlineLevels::Folder());
    // A file of an earlier set must be gone after the download, or old and new levels would mix.
    Files::Write(OnlineLevels::Folder() + "/old.txt", "of the set before");

    EXPECT_THAT(Run(OnlineLevels::Download), HasSubstr("Completed"));
    EXPECT_THAT(Files::List(OnlineLevels::Folder()), ElementsAre("a.txt", "desc.json"));
    auto levels = OnlineLevels::Read();
    ASSERT_EQ(levels.size(), 3u);
    // The levels come sorted: "1 Marketing" was last in the list and is now first.
    EXPECT_TRUE(levels[0].IsMarketing());
    EXPECT_EQ(Files::Read(OnlineLevels::PathOf(levels[0])), "level");
    // A name that points outside the folder stays in the list but yields an empty path.
    EXPECT_EQ(OnlineLevels::PathOf(levels[2]), "");

    EXPECT_THAT(Run(OnlineLevels::DownloadAudioFiles), HasSubstr("404"));
    // A number where a text belongs makes the whole list empty instead of raising an error.
    Files::Write(OnlineLevels::Folder() + "/desc.json", R"({"list": [{"fileName": 3}]})");
    EXPECT_TRUE(OnlineLevels::Read().empty());
}

}  // namespace
