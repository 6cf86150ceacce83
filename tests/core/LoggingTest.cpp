/*
 * Follows log messages from the call to the packed archive: placeholders are filled, lines are
 * queued and written, a full file rolls over, and archives are packed and unpacked. The tests work
 * in the home folder and judge by the files found there. Logging is off until a test turns on the
 * static switches of LogManager. They are shared by the whole process, so that test has to turn
 * them off again.
 */
#include "engine/files/Files.h"
#include "game/core/jobs/SimpleZip.h"
#include "game/core/logging/LogFileWriter.h"
#include "game/core/logging/LogManager.h"
#include "game/core/logging/ThreadedLogger.h"
#include "tests/Player.h"

using namespace game;
using engine::Files;

namespace {

struct LoggingTest : tests::Player {
    std::string home = Files::HomeFolder();
    // A file that is missing reads like an empty one.
    std::string Content(const std::string& name) const { return Files::Read(home + "/" + name).value_or(""); }
};

// Counts how often it is printed. The count is held by reference, so it reaches the test even if a
// copy is printed.
struct Costly {
    int& written;
    friend std::ostream& operator<<(std::ostream& out, const Costly& costly) { return out << ++costly.written; }
};

// While logging is off, the arguments must not even be turned into text. CompressAsync() answers
// with a failure before it returns, as the test checks that without running a frame.
TEST_F(LoggingTest, CostsNothingWhileItIsOff)
{
    int written = 0;
    LogManager::Error(LogTags::Level, "{0}", Costly{written});
    bool asked = false;
    LogManager::CompressAsync([&](bool ok, const std::string&) { asked = !ok; });
    EXPECT_TRUE(asked);
    EXPECT_EQ(written, 0);
    EXPECT_THAT(TakeLog(), testing::IsEmpty());
    EXPECT_FALSE(Files::Exists(home + "/brelm.log"));
}

// The text is filled in one pass, so a "{1}" that comes from an argument stays as it is.
// Placeholders without an argument stay too, and an enum value without a name is written as its
// number.
TEST_F(LoggingTest, FillsPlaceholdersWithWhatItGets)
{
    EXPECT_EQ(LogManager::FormatMessage("{0} {1} {0} {2} {x} {", 1, "two"), "1 two 1 {2} {x} {");
    EXPECT_EQ(LogManager::FormatMessage("{0} {1}", "{1}", true), "{1} true");
    EXPECT_EQ(LogManager::FormatMessage("{0}"), "{0}");
    EXPECT_EQ(LogManager::FormatMessage("{0} {1}", LogType::Warning, LogType(9)), "Warning 9");
}

TEST_F(LoggingTest, WritesWhatIsQueuedWhenItEnds)
{
    ThreadedLogger logger(home);
    for (int i = 0; i < 250; ++i)
        logger.Log(LogTags::HttpClientLog, "line " + std::to_string(i), LogType::Warning);
    // Terminate() may return only when the queue is written, because the file is read right after
    // it.
    logger.Terminate();
    const std::string content = Content("brelm.log");
    EXPECT_EQ(std::count(content.begin(), content.end(), '\n'), 250);
    EXPECT_THAT(content, testing::MatchesRegex("[0-9]{2}-[0-9]{2}-[0-9]{4} \\| [0-9:]{8}\\.[0-9]{3} \\| Warning \\| "
                                               "HttpClientLog:line 0\n(.|\n)*line 249\n"));
}

TEST_F(LoggingTest, RollsOverAtItsSize)
{
    LogFileWriter writer(home);
    // With its line break the large line takes one byte less than the limit, and "fits" brings the
    // file to 4 bytes above it. So "next" starts a new file.
    std::string large(LogFileWriter::MaxFileSizeInByte - 2, 'x');
    writer.Write({large, "fits"});
    writer.Write({"next"});
    EXPECT_EQ(Content("temp/brelm-archived.log"), large + "\nfits\n");
    EXPECT_EQ(Content("brelm.log"), "next\n");

    EXPECT_TRUE(writer.CompressAll());
    EXPECT_EQ(SimpleZip::decompress(writer.CompressedFile(), home + "/out"), 0);
    EXPECT_EQ(Content("out/brelm-logged.log"), "next\n");
    EXPECT_EQ(Content("out/brelm-archived.log"), large + "\nfits\n");

    Files::Write(home + "/temp/a", "a");
    Files::Write(home + "/temp/b", "b");
    EXPECT_FALSE(writer.CompressAll());
}

TEST_F(LoggingTest, TellsTheConsoleWhoSpeaks)
{
    LogManager::Enabled = true;
    LogManager::LogToConsole = true;
    // The text is cut to 7500 characters, and the tag in front does not count towards them.
    LogManager::Debug(LogTags::Grid, std::string(7501, 'x') + "{0}", 1);
    LogManager::Warning(LogTags::Cell, "{0}", 2);
    LogManager::Quit();
    LogManager::Enabled = false;
    LogManager::LogToConsole = false;
    EXPECT_THAT(TakeLog(), testing::ElementsAre("Grid:" + std::string(7500, 'x'), "Cell:2"));
}

TEST_F(LoggingTest, UnpacksNothingOutsideItsFolder)
{
    // An archive with one entry called "../evil".
    const std::string inner = home + "/aaaevil";
    Files::Write(inner, "!");
    ASSERT_EQ(SimpleZip::compressSingleFile(inner, home + "/a.zip", 6), 0);
    std::string zip = Content("a.zip");
    // A zip archive has the name in the entry's own header and again in its directory at the end.
    // Both are replaced by a name of the same length, so that sizes and offsets still hold.
    for (std::size_t at; (at = zip.find("aaaevil")) != zip.npos;)
        zip.replace(at, 3, "../");
    Files::Write(home + "/a.zip", zip);
    // The entry is skipped without making the unpacking fail. An archive that does not exist is a
    // failure.
    EXPECT_EQ(SimpleZip::decompress(home + "/a.zip", home + "/target"), 0);
    EXPECT_FALSE(Files::Exists(home + "/evil"));
    EXPECT_NE(SimpleZip::decompress(home + "/none.zip", home + "/target"), 0);
}

TEST_F(LoggingTest, AnArchiveReplacesAFolderWholeOrNotAtAll)
{
    const std::string folder = home + "/levels", zip = home + "/a.zip";
    Files::Write(home + "/new.txt", std::string(10'000, 'n'));
    ASSERT_EQ(SimpleZip::compressSingleFile(home + "/new.txt", zip, 1), 0);
    Files::Write(home + "/broken.zip", Content("a.zip").replace(60, 4, "????"));
    Files::MakeFolder(folder);
    Files::Write(folder + "/old.txt", "old");
    // The attempts that must fail come first, so that old.txt shows that neither touched the
    // folder.
    EXPECT_NE(SimpleZip::replaceFolder(home + "/broken.zip", folder), 0);
    EXPECT_NE(SimpleZip::replaceFolder(zip, folder, "absent"), 0);
    EXPECT_THAT(Files::List(folder), testing::ElementsAre("old.txt"));
    EXPECT_EQ(SimpleZip::replaceFolder(zip, folder), 0);
    EXPECT_THAT(Files::List(folder), testing::ElementsAre("new.txt"));
    EXPECT_FALSE(Files::IsFolder(folder + ".new"));
}

}  // namespace
