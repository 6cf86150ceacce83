#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace lands {

/// Puts together the picture of a land as SVG, from its text file. data/lands/README.md describes the format.
/// Throws std::runtime_error, naming the file and the line.
std::string ComposeLand(const std::filesystem::path& file);

/// A thing of the kit that the game moves, drawn alone in daylight.
struct Flyer {
    std::string name, svg;
};
/// From a text file with a line for each: the thing, its width and height, its colours. Throws as above.
std::vector<Flyer> ComposeFlyers(const std::filesystem::path& file);

}  // namespace lands
