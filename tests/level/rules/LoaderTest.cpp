/*
 * Checks where a level file is taken from, what happens when it cannot be used, and how its number
 * of moves is changed. File writes a tiny level in the stored format, and Package puts it into the
 * data folder under its number. LevelLoader::Load then chooses between the packaged, the
 * downloaded and the tested file. For failures the tests create a LevelBuilder and let it run some
 * frames, since the error shows in GameLinks and the log. Several switches are static, so tests
 * set them before they rely on them.
 */
#include "engine/files/Files.h"
#include "game/board/building/LevelTries.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/levelfile/LevelFile.h"
#include "game/shell/levelloader/LevelLoaderController.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct LoaderTest : tests::Board {
    LoaderTest()
    {
        InventoryHelper::Instance().SetInitialValues();
        UseEmptyData();
    }
    static std::string File(const std::string& name, int moves = 20)
    {
        // Goes through the parser and the serializer, so the bytes are those of a real level file.
        // The name tells the tests which file was loaded.
        return LevelDataMetaSerializer::WriteWithPrefix(
            ParseLevelSource("name " + name + "\nmoves " + std::to_string(moves) +
                                 "\ngoal duckgoal 1\nstars 1 2 3\ngroup 1 : 1*1\nboard\n1 1",
                             "test"));
    }
    static void Package(int number, const std::string& bytes)
    {
        Files::Write(Files::DataFolder() + "/level/" + LevelFileName(number), bytes);
    }
};

TEST_F(LoaderTest, DownloadedLevelsReplacePackagedOnes)
{
    Package(7, File("packaged"));
    EXPECT_EQ(LevelLoader::Load(7)->Name, "packaged");
    Files::Write(Files::HomeFolder() + "/ablevels/0007.txt", File("downloaded"));
    // Downloaded files are made known here, after they have been written.
    LevelLoader::HashABLevels(Files::HomeFolder());
    EXPECT_EQ(LevelLoader::Load(7)->Name, "downloaded");
    // The offline switch passes over the download, although it is still there.
    LevelLoaderController::IsOfflineLevel = true;
    EXPECT_EQ(LevelLoader::Load(7)->Name, "packaged");
    Files::Write(Files::HomeFolder() + "/mine.bin", File("mine"));
    LevelLoaderController::IsOnlineLevel = true;
    LevelBuilder::CurrentLevelPath = Files::HomeFolder() + "/mine.bin";
    // A level given by its path wins over the other two, even with the offline switch still set.
    EXPECT_EQ(LevelLoader::Load(7)->Name, "mine");
    LevelLoaderController::EndLevelTest();
    Files::Write(Files::HomeFolder() + "/ablevels/0007.txt", "half a fi");
    EXPECT_EQ(LevelLoader::Load(7)->Name, "packaged") << "a damaged download is passed over";
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("0007.txt"))) << "but somebody should know";
    LevelLoader::RemoveABLevels(Files::HomeFolder());
    EXPECT_EQ(LevelLoader::Load(7)->Name, "packaged");
    EXPECT_FALSE(Files::Exists(Files::HomeFolder() + "/ablevels"));
}

TEST_F(LoaderTest, MovesTakenOffLeaveOne)
{
    struct {
        // Moves are taken off from level 11 up to and including 190. A negative number adds
        // nothing, and 1000 still leaves one move.
        int level, taken, left;
    } cases[] = {{10, 3, 20}, {11, 3, 17}, {190, 3, 17}, {191, 3, 20}, {50, -5, 20}, {50, 1000, 1}};
    for (auto& [level, taken, left] : cases) {
        Package(level, File("level"));
        // The value is copied under its own name, because the function is called later by the
        // loader.
        LevelLinks::MovesTakenOff = [taken = taken] { return taken; };
        EXPECT_EQ(LevelLoader::Load(level)->MoveCount, left) << level << " with " << taken;
    }
}

TEST_F(LoaderTest, ALevelThatCannotBePlayedCostsNoLife)
{
    std::string good = File("good");
    // Three ways to fail: level 1 has no file, level 2 ends three bytes early, and level 3 has a
    // wrong byte near its start.
    Package(2, good.substr(0, good.size() - 3));
    Package(3, File("good", 1).replace(4, 1, "\xff"));
    LogManager::Enabled = true;
    int lives = LifeStatusHelper::Instance().GetNumberOfLives();
    for (int number : {1, 2, 3}) {
        // Set back in each round, or the failure of the level before would count for this one.
        GameLinks::LevelFailedToLoad = false;
        LevelBuilder::CurrentLevelNo = number;
        auto& builder = Object::Create("LevelBuilder").Add<LevelBuilder>();
        builder.CellContainer = Object::Create("CellContainer");
        Frames(5);
        EXPECT_TRUE(GameLinks::LevelFailedToLoad) << "the player is brought to the map";
        EXPECT_EQ(LevelBuilder::ActiveLevel(), nullptr);
        EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), lives);
        // One message for each failure, neither none nor several.
        EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("Error Loading Level File")).Times(1));
        // The builder has to be gone before the next round creates another.
        builder.GetObject().DestroyNow();
    }
}

TEST_F(LoaderTest, ATurnedClockLeadsBackToTheMap)
{
    // The file is fine, so only the clock can be the reason for going back.
    Package(1, File("good"));
    LifeHackHelper::SetFeatureFlagLifeHack(true);
    LifeHackHelper::Hacked(true);
    ASSERT_TRUE(LifeHackHelper::IsHacked());
    int lives = LifeStatusHelper::Instance().GetNumberOfLives();
    auto& builder = Object::Create("LevelBuilder").Add<LevelBuilder>();
    builder.CellContainer = Object::Create("CellContainer");
    GameLinks::LevelFailedToLoad = false;
    Frames(5);
    EXPECT_TRUE(GameLinks::LevelFailedToLoad);
    EXPECT_EQ(LevelBuilder::ActiveLevel(), nullptr);
    EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), lives);
    // This state is static and would reach the tests that follow.
    LifeHackHelper::Reset();
}

TEST_F(LoaderTest, ThoseWhoAreStuckGetMoreMoves)
{
    struct {
        const char* test;
        std::vector<int> moves;  // after each try
    } cases[] = {{"3,2", {0, 0, 0, 5, 5, 10, 10}}, {"0,3", {5, 5, 5, 10}}, {"4", {0, 0}}, {"1,0", {0, 5, 5, 5}}};
    for (auto& [test, moves] : cases) {
        AbDataHelper::Instance().WriteValue(AbDataHelper::KeyLevelMove, test);
        LevelTries::ResetLevelTryCount();
        for (int extra : moves) {
            EXPECT_EQ(LevelTries::LevelMoveABCount(), extra) << test;
            LevelTries::IncreaseLevelTryCount();
        }
    }
    // The last case would still give 5 moves on the old level.
    ++LevelBuilder::CurrentLevelNo;
    EXPECT_EQ(LevelTries::LevelMoveABCount(), 0) << "tries belong to one level";
}

}  // namespace
