/*
 * Packs coverage into shelves on a square page kept in memory; the first upload sends the whole
 * page, later ones just the rows changed since.
 */
#include "engine/drawing/text/GlyphPage.h"

#include <GLES2/gl2.h>

#include <algorithm>

namespace engine {

bool GlyphPage::Add(const unsigned char* coverage, int width, int height, int pitch, int& x, int& y)
{
    // The 2 is one empty pixel on each side, which keeps linear filtering from reaching a
    // neighbour: 1022 is the longest side that fits.
    if (width + 2 > Side || height + 2 > Side) return false;
    if (shelfEnd + width + 1 > Side) {
        shelfTop += shelfHeight + 1;
        shelfHeight = 0;
        shelfEnd = 1;
    }
    if (shelfTop + height + 1 > Side) return false;
    x = shelfEnd;
    y = shelfTop;
    shelfEnd += width + 1;
    shelfHeight = std::max(shelfHeight, height);
    for (int row = 0; row < height; ++row)
        std::copy_n(&coverage[row * pitch], width, &pixels[size_t(y + row) * Side + x]);
    changedTop = changedTop < changedBottom ? std::min(changedTop, y) : y;
    changedBottom = std::max(changedBottom, y + height);
    return true;
}

void GlyphPage::Upload()
{
    // GLES 2 cannot skip parts of a row while unpacking, so changed rows go up at full width.
    if (!uploaded)
        glTexImage2D(GL_TEXTURE_2D, 0, GL_ALPHA, Side, Side, 0, GL_ALPHA, GL_UNSIGNED_BYTE, pixels.data());
    else
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedTop, Side, changedBottom - changedTop, GL_ALPHA,
                        GL_UNSIGNED_BYTE, &pixels[size_t(changedTop) * Side]);
    changedTop = changedBottom = 0;
}

}  // namespace engine
