/*
 * Draws free triangles with one sprite's part of a texture. `LocalBounds` spans the vertices, and
 * `Draw` uses it through `Bounds` to skip a mesh out of sight before it writes vertices and
 * indices straight into the list.
 */
#include "engine/drawing/MeshRenderer.h"

#include <algorithm>

#include "engine/drawing/frame/DrawList.h"
#include "engine/scene/Object.h"

namespace engine {

Rect MeshRenderer::LocalBounds() const
{
    if (vertices.empty()) return {};
    Vec2 low = vertices[0].position, high = low;
    for (const Vertex& vertex : vertices) {
        low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
        high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void MeshRenderer::Draw(DrawList& list) const
{
    // Whole triangles only: 8 indices draw 6. The vertex limit keeps each index within 16 bits,
    // and a used index beyond the vertices drops the whole mesh. `count` is tested first because
    // `max_element` of an empty range must not be dereferenced.
    const size_t count = indices.size() / 3 * 3;
    if (!count || color.a <= 0 || vertices.size() > 65535 ||
        *std::max_element(indices.begin(), indices.begin() + count) >= vertices.size())
        return;
    const Rect bounds = Bounds();
    const Vec2 low{bounds.x, bounds.y}, high{bounds.x + bounds.width, bounds.y + bounds.height};
    if (!list.Sees({low, {high.x, low.y}, high, {low.x, high.y}})) return;

    static const Sprite plain;
    const Sprite& picture = sprite ? *sprite : plain;
    const Matrix& place = GetObject().ToWorld();
    list.SetBrush(color, effect);
    auto [vertex, index, base] =
        list.Add(picture.texture ? *picture.texture : WhiteTexture(), uint32_t(vertices.size()), uint32_t(count));
    for (const Vertex& from : vertices) {
        const Vec2 at = place.Apply(from.position);
        vertex->x = at.x;
        vertex->y = at.y;
        // From the picture to its part of the texture: 0.5 between u0 = 0.2 and u1 = 0.4 gives
        // 0.3.
        vertex->u = ToWhole(Lerp(picture.u0, picture.u1, from.place.x));
        vertex->v = ToWhole(Lerp(picture.v0, picture.v1, from.place.y));
        vertex->placeX = ToWhole(from.place.x);
        vertex->placeY = ToWhole(from.place.y);
        vertex->color =
            Pack({color.r * from.color.r, color.g * from.color.g, color.b * from.color.b, color.a * from.color.a});
        ++vertex;
    }
    // The mesh counts its vertices from 0, the list from `base`.
    for (size_t i = 0; i < count; ++i)
        *index++ = uint16_t(base + indices[i]);
}

}  // namespace engine
