#pragma once
#include "game/levelfile/LevelMetaData.h"
#include "tools/playtest/AutoPlayer.h"

namespace playtest {

/// A board of any shape with every piece that there is, made by chance: nobody would design it, and the rules
/// have to hold on it too.
game::LevelMetaData MakeRandomBoard(unsigned seed);

/// Plays so many of them, with a player who now and then tries anew or leaves in the middle of something. Gives how
/// many went wrong, and says which.
int PlayRandomBoards(AutoPlayer& player, int games, unsigned seed);

}  // namespace playtest
