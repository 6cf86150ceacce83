#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/frame/Texture.h"

namespace engine {

/// The pixels of a `RenderImage` on the graphics side.
class RenderTarget : public RenderImage {
public:
    RenderTarget(int width, int height);

    SpriteRef AsSprite() override { return sprite; }
    std::string ToPng() override;
    Vec2 PixelSize() const override;
    /// Directs what is drawn from now on into it. False when the device refuses.
    bool Begin();

private:
    class Pixels;
    std::shared_ptr<Pixels> pixels;
    SpriteRef sprite;
};

/// What the frame that is bound now holds.
Image ReadPixels(int width, int height);

}  // namespace engine
