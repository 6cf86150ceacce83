#pragma once

#include <cstdint>
#include <vector>

#include "Cushion.h"

namespace art {

/// The light on a picture: it comes from the upper left, each part of the picture is a cushion in it and shades what
/// lies behind. Parts are added from back to front.
class Light {
public:
    /// `scale`: pixels for each design pixel. `left` and `top`: where the picture lies in the drawing whose parts it
    /// gets.
    Light(int w, int h, double scale, int left = 0, int top = 0);

    /// `strength`: 1 is usual. What is `isHollow`, a mouth, shades nothing.
    void AddPart(const Cover& cover, double strength, bool isHollow);
    /// Something that is seen as it was drawn.
    void AddFlat(const Cover& cover);

    /// Changes premultiplied colours, four bytes each; where the picture is dark, it stays.
    void Shine(std::vector<uint8_t>& pixels) const;

private:
    /// What happens to a pixel's colour: shares of the way to other tones, of 255.
    struct Tones {
        uint8_t deep = 0;    ///< Its own deeper tone.
        uint8_t bright = 0;  ///< White with a little of its own colour.
        uint8_t rim = 0;     ///< The sky's reflection.
        uint8_t shadow = 0;  ///< Still deeper: something stands before it.
    };

    void CastShadow(const Cover& cover, float strength);
    /// Calls `change` with the tones of each pixel that is covered and where it lies in the cover.
    template <typename Change>
    void ForEach(const Cover& cover, Change change);

    int w, h;
    float scale;
    int left, top;
    std::vector<Tones> tones;
};

}  // namespace art
