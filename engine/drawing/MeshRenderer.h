#pragma once
#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"

namespace engine {

/// Draws triangles of one picture, in local space.
class MeshRenderer : public Renderer {
public:
    struct Vertex {
        Vec2 position;
        /// In the picture, from its top left (0, 0) to its lower right (1, 1).
        Vec2 place;
        Color color;
    };

    /// Plain white when null.
    SpriteRef sprite;
    std::vector<Vertex> vertices;
    /// Three a triangle.
    std::vector<unsigned short> indices;

    Rect LocalBounds() const override;
    void Draw(DrawList& list) const override;
};

}  // namespace engine
