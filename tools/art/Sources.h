#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace art {

/// One picture to draw: its name in the game and its finished SVG text.
struct Source {
    std::string name;  ///< Path below the art folder without the ending: "items/cube_yellow".
    std::string svg;
    std::filesystem::path file;
};

/// Reads every SVG below `folder`, sorted by name.
///
/// Braces in a picture's text are filled in: `{parts/gloss}` with the file parts/gloss.xml, `{items/gift}` with that
/// whole picture, and `{yellow.base}` with a field from families.json. A file whose name holds a family, such as
/// `cube_{colour}.svg`, gives one picture for each member of it, in which `{colour}` is the member's name and
/// `{colour.base}` its field. Throws std::runtime_error, naming the file, when a brace can't be filled in.
std::vector<Source> ReadSources(const std::filesystem::path& folder);

}  // namespace art
