#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "tools/lands/Palette.h"

namespace lands {

/// Names that stand for other colours in one thing: "a" for "red".
using Aliases = std::map<std::string, std::string>;

/// The things that lands are made of, each drawn once as a fragment of SVG standing on its origin.
class Kit {
public:
    explicit Kit(std::filesystem::path folder) : folder(std::move(folder)) {}

    /// The thing in the land's colours. Throws std::runtime_error, naming the thing.
    std::string Draw(const std::string& thing, const Aliases& chosen, double distance, Palette& palette);
    /// Half the width of the thing's shadow on the ground, 0 without one.
    double Shadow(const std::string& thing);

private:
    const std::string& Read(const std::string& thing);

    std::filesystem::path folder;
    std::map<std::string, std::string> read;
    int depth = 0;  // of things within things
};

}  // namespace lands
