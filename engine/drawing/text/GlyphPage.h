#pragma once
#include <vector>

#include "engine/drawing/frame/Texture.h"

namespace engine {

/// A texture that fills up with the pictures of characters.
class GlyphPage : public Texture {
public:
    static constexpr int Side = 1024;

    GlyphPage() : Texture(true) {}

    /// Copies the coverage in (`pitch` bytes a row). False when there is no room left.
    bool Add(const unsigned char* coverage, int width, int height, int pitch, int& x, int& y);

private:
    void Upload() override;
    bool HasChanged() const override { return changedTop < changedBottom; }

    std::vector<unsigned char> pixels = std::vector<unsigned char>(size_t(Side) * Side);
    int changedTop = 0, changedBottom = 0;
    int shelfTop = 1, shelfHeight = 0, shelfEnd = 1;
};

}  // namespace engine
