#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Vector.h"

namespace engine {

class Object;
struct Image;
class Texture;  // pixels on the graphics side; belongs to the drawing code

constexpr float PixelsPerUnit = 100;

/// A picture or a part of one. Shared: the same name gives the same sprite.
class Sprite {
public:
    std::string name;
    std::shared_ptr<Texture> texture;
    /// The part of the texture, from 0 to 1, top left first.
    float u0 = 0, v0 = 0, u1 = 1, v1 = 1;
    /// In design pixels.
    float width = 0, height = 0;
    /// From the lower left corner, 0 to 1.
    Vec2 pivot{0.5f, 0.5f};
    /// Borders that keep their size when it is stretched, in design pixels.
    float left = 0, top = 0, right = 0, bottom = 0;

    Vec2 Size() const { return {width / PixelsPerUnit, height / PixelsPerUnit}; }
};
using SpriteRef = std::shared_ptr<const Sprite>;

class Sprites {
public:
    /// By its name in the art ("items/cube_yellow"). One that is missing is a labelled placeholder, with one warning.
    static SpriteRef Get(std::string_view name);
    static bool Has(std::string_view name);
    /// From a PNG or JPEG file, decoded now; null (with one log line) when that fails.
    static SpriteRef FromFile(const std::string& path);
    static SpriteRef FromImage(Image image, const std::string& name);
    static SpriteRef FromBytes(std::string_view bytes, const std::string& name);
    /// From raw pixels, 4 bytes each (red, green, blue, alpha, not premultiplied), the top row first.
    static SpriteRef FromPixels(int width, int height, const unsigned char* rgba, const std::string& name);
    /// Whether it can be drawn without a wait. What can't is hurried.
    static bool IsReady(const SpriteRef& sprite);
    /// The same for all that is to be seen on the object and below it.
    static bool AreReady(const Object& shown);
    /// Frees the pages of the art of which no picture is in use; they come back when needed.
    static void FreeUnused();
};

}  // namespace engine
