#pragma once
#include <string>

namespace app {

/// What the program calls itself: the window's title and the name of its home folder.
constexpr const char* Name = "Puzzle";

/// Puts the game together and loads its first scene.
void StartGame();

/// Where the build puts what the game reads: data/ beside the program.
std::string DataFolder();

}  // namespace app
