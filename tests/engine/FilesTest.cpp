#include "tests/Engine.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct FilesTest : tests::Engine {
    std::string home = Files::HomeFolder();
};

TEST_F(FilesTest, WriteReplacesWholeContentAndLeavesNothingElse)
{
    EXPECT_TRUE(Files::Write(home + "/deep/file", "a long first content"));
    EXPECT_TRUE(Files::Write(home + "/deep/file", std::string("\0b", 2)));
    EXPECT_EQ(Files::Read(home + "/deep/file"), std::string("\0b", 2));
    EXPECT_THAT(Files::List(home + "/deep"), ElementsAre("file"));
}

TEST_F(FilesTest, PathsOutOfTheFolderAreRefused)
{
    for (const char* name : {"", ".", "..", "../x", "a/../../x", "/etc/passwd", "a\\..\\x"})
        EXPECT_FALSE(Files::Inside(home, name)) << name;
    EXPECT_EQ(Files::Inside(home, "a/../b/c.txt"), home + "/b/c.txt");
}

}  // namespace
