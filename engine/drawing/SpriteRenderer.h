#pragma once
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"

namespace engine {

/// Draws one picture.
class SpriteRenderer : public Renderer {
public:
    SpriteRenderer() = default;
    explicit SpriteRenderer(SpriteRef sprite, Layer layer = Layer::Default, int order = 0) : sprite(std::move(sprite))
    {
        SetOrder(layer, order);
    }

    SpriteRef sprite;
    bool flipX = false, flipY = false;
    /// World units at scale 1. Zero is the picture's own size; otherwise it is stretched, borders kept when it has any.
    Vec2 size;

    Vec2 DrawnSize() const { return size == Vec2{} && sprite ? sprite->Size() : size; }
    Rect LocalBounds() const override;
    void Draw(DrawList& list) const override;
};

}  // namespace engine
