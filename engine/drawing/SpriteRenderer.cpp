/*
 * Draws a sprite as one quad or, when it is stretched and has borders, as a grid of nine parts
 * whose corners keep their size. `Draw` turns the object's matrix, size, flips and pivot into
 * world corners and leaves early if the camera doesn't see them. `Cuts` then works out the grid
 * lines for each direction, once on the screen and once in the picture.
 */
#include "engine/drawing/SpriteRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/frame/DrawList.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

/// Where a stretched picture is cut along one side: in units of the drawn size, and in the picture.
struct Cuts {
    float at[4];
    float in[4];
    /// How much narrower the middle is drawn than it is in the picture.
    float squeezed;

    Cuts(float length, float own, float low, float high)
    {
        low /= PixelsPerUnit;
        high /= PixelsPerUnit;
        // Borders that don't fit shrink together.
        float fits = low + high > length ? length / (low + high) : 1;
        // With borders of 0.2 each and a length of 0.2, `fits` is 0.5: both shrink to 0.1 and the
        // middle vanishes.
        at[0] = 0;
        at[1] = low * fits;
        at[2] = length - high * fits;
        at[3] = length;
        in[0] = 0;
        in[1] = low / own;
        in[2] = 1 - high / own;
        in[3] = 1;
        // The lower limit avoids a division by zero when the borders leave no middle.
        squeezed = (in[2] - in[1]) * own / std::max(at[2] - at[1], 0.001f);
    }
};

}  // namespace

Rect SpriteRenderer::LocalBounds() const
{
    if (!sprite) return {};
    Vec2 drawn = DrawnSize();
    // Flipping mirrors the picture around its pivot: 0.2 becomes 0.8, so the box reaches from -0.8
    // to 0.2 of the width. `Draw` gets the same by negating its side vectors.
    Vec2 pivot{flipX ? 1 - sprite->pivot.x : sprite->pivot.x, flipY ? 1 - sprite->pivot.y : sprite->pivot.y};
    return {-pivot.x * drawn.x, -pivot.y * drawn.y, drawn.x, drawn.y};
}

void SpriteRenderer::Draw(DrawList& list) const
{
    if (!sprite || !sprite->texture || color.a <= 0) return;
    const Sprite& picture = *sprite;
    const Matrix& place = GetObject().ToWorld();
    const Vec2 drawn = DrawnSize();
    // The full sides of the picture in world units, with the object's rotation and scale in them.
    Vec2 right = Vec2{place.xx, place.xy} * drawn.x, up = Vec2{place.yx, place.yy} * drawn.y;
    if (flipX) right = -right;
    if (flipY) up = -up;
    const Vec2 corner = Vec2{place.x, place.y} - right * picture.pivot.x - up * picture.pivot.y;
    const Corners corners{corner, corner + right, corner + right + up, corner + up};
    if (!list.Sees(corners)) return;
    list.SetBrush(color, effect);

    // A picture at its own size needs no grid. Both sides must be above zero because the grid
    // positions are divided by them.
    const bool sliced = size != Vec2{} &&
                        (picture.left > 0 || picture.right > 0 || picture.top > 0 || picture.bottom > 0) &&
                        drawn.x > 0 && drawn.y > 0;
    if (!sliced) {
        list.Quad(*picture.texture, corners,
                  {ToWhole(picture.u0), ToWhole(picture.v0), ToWhole(picture.u1), ToWhole(picture.v1)});
        return;
    }
    const Cuts across(drawn.x, picture.width / PixelsPerUnit, picture.left, picture.right);
    const Cuts along(drawn.y, picture.height / PixelsPerUnit, picture.bottom, picture.top);
    // A squeezed middle would be drawn from the smallest copies, which are blurred into its neighbours.
    const float squeezed = std::clamp(std::max(across.squeezed, along.squeezed), 1.f, 1000.f);
    // Sixteenths of a halving: a middle of 0.6 drawn as 0.1 is squeezed 6 times, and log2(6) * 16
    // gives 41. The limit of 1000 gives 159, which still fits into 8 bits.
    const auto sharper = uint8_t(std::log2(squeezed) * 16);
    // Four by four grid points, and nine cells of two triangles each.
    auto [vertex, index, base] = list.Add(*picture.texture, 16, 54);
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column, ++vertex) {
            const float x = across.at[column] / drawn.x, y = along.at[row] / drawn.y;
            const Vec2 at = corner + right * x + up * y;
            vertex->x = at.x;
            vertex->y = at.y;
            vertex->u = ToWhole(Lerp(picture.u0, picture.u1, across.in[column]));
            // Rows go from the bottom up while v grows downwards, so v1 comes first; `placeY` is
            // turned round for the same reason.
            vertex->v = ToWhole(Lerp(picture.v1, picture.v0, along.in[row]));
            vertex->sharper = sharper;
            vertex->placeX = ToWhole(x);
            vertex->placeY = ToWhole(1 - y);
        }
    // A row has four points, so the point above number 0 is 4: each cell is made of the triangles
    // 0, 1, 5 and 0, 5, 4.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            for (int corner : {0, 1, 5, 0, 5, 4})
                *index++ = uint16_t(base + row * 4 + column + corner);
}

}  // namespace engine
