#pragma once
#include <string>

namespace app {

constexpr const char* Title = "Klonka Doo";

/// Puts the game together and loads its first scene.
void StartGame();

/// Where the build puts what the game reads: data/ beside the program.
std::string DataFolder();

}  // namespace app
