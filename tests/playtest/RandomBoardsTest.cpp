#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Log.h"
#include "tools/playtest/RandomBoards.h"

namespace {

TEST(RandomBoards, NeverGetStuckWhateverThePlayerBreaksOff)
{
    engine::Log::SetConsole(false);
    std::string home = testing::TempDir() + "random-boards-home";
    {
        playtest::AutoPlayer player(home);
        EXPECT_EQ(playtest::PlayRandomBoards(player, 300, 1), 0);
    }
    engine::Log::SetConsole(true);
    std::filesystem::remove_all(home);
}

}  // namespace
