/*
 * Plays random boards and expects that none of them ends up stuck.
 */
#include <gtest/gtest.h>

#include "tools/playtest/RandomBoards.h"

namespace {

TEST(RandomBoards, NeverGetStuckWhateverThePlayerBreaksOff)
{
    playtest::AutoPlayer player;
    EXPECT_EQ(playtest::PlayRandomBoards(player, 300, 1), 0);
}

}  // namespace
