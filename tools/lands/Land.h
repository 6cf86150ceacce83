#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "tools/lands/Terrain.h"

namespace lands {

/// What is drawn before the next thing, and how light falls on it.
struct Layer {
    enum class Kind { Sky, Grass, Ground, Water, Thing, Sprinkle };

    Kind kind;
    std::string id;           ///< Of its element in the picture.
    Point foot;               ///< Where a thing stands.
    std::vector<Point> area;  ///< What ground, water or a road covers.

    /// Whether light falls on its parts: what is sprinkled is too small.
    bool HasParts() const { return kind == Kind::Thing || kind == Kind::Sky; }
};

/// A land's picture, put together.
struct Scene {
    std::string svg;
    std::vector<Layer> layers;  ///< From back to front.
    Point sun{Width / 2., 0};   ///< Or the moon.
    double rays = 0;            ///< How bright they are; none without a sun.
    Colour haze;
    double horizon = Height, landmark = 0;  ///< The heights where the ground begins and the landmark stands.
};

/// From a land's text file. data/lands/README.md describes the format.
/// Throws std::runtime_error, naming the file and the line.
Scene ComposeLand(const std::filesystem::path& file);

/// A thing of the kit that the game moves, drawn alone in daylight.
struct Flyer {
    std::string name, svg;
};
/// From a text file with a line for each: the thing, its width and height, its colours. Throws as above.
std::vector<Flyer> ComposeFlyers(const std::filesystem::path& file);

}  // namespace lands
