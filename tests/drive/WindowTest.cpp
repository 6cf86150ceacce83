/*
 * Runs the game's program through a shell and checks its exit status and output, once without a
 * display and once until it is told to stop.
 */
#include <gmock/gmock.h>
#include <sys/wait.h>

#include <cstdio>
#include <filesystem>
#include <string>

using testing::HasSubstr;

namespace {

/// Starts the game's program itself, with a home folder of its own.
struct WindowTest : testing::Test {
    WindowTest()
    {
        std::string pattern = (std::filesystem::temp_directory_path() / "window-XXXXXX").string();
        folder = mkdtemp(pattern.data());
    }
    ~WindowTest() override { std::filesystem::remove_all(folder); }

    int Run(const std::string& command)
    {
        // Output and errors come through one pipe, which is read to its end before `pclose`
        // fetches the status.
        FILE* pipe =
            popen(("XDG_DATA_HOME=" + folder + " XDG_RUNTIME_DIR=" + folder + " " + command + " 2>&1").c_str(), "r");
        char part[4096];
        while (std::size_t count = std::fread(part, 1, sizeof part, pipe))
            output.append(part, count);
        return WEXITSTATUS(pclose(pipe));
    }

    std::string folder, output;
};

TEST_F(WindowTest, WithoutADisplaySaysSoInOneLine)
{
    EXPECT_EQ(Run("env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER " PUZZLE), 1);
    EXPECT_THAT(output, HasSubstr("no display"));
    // The first line break has to be the last character. Empty output would pass here too, as both
    // sides are then `npos`, so the check for the message is needed as well.
    EXPECT_EQ(output.find('\n'), output.size() - 1) << output;
}

TEST_F(WindowTest, PlaysUntilItIsAskedToQuit)
{
    const std::string stored = folder + "/puzzle/zodividode.db";
    // Waits until the save has content, or stops waiting if the game has already ended. `wait`
    // passes on the game's own status: 0 if it quits properly, 143 if the signal simply ended it.
    int status = Run("sh -c 'SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy " PUZZLE " & while [ ! -s " + stored +
                     " ] && kill -0 $!; do sleep 0.05; done; kill -TERM $!; wait $!'");
    EXPECT_EQ(status, 0) << output;
}

}  // namespace
