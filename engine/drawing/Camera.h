#pragma once
#include <memory>

#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"

namespace engine {

/// Pixels that cameras draw into, usable as a picture.
class RenderImage;

/// Looks at the scene from the front. Several draw one after the other, by `depth`.
class Camera : public Component {
public:
    /// Half the height of the view in world units.
    float orthographicSize = 5;
    /// A higher one draws later.
    int depth = 0;
    bool clears = true;
    Color background{0, 0, 0, 1};
    /// One bit a layer.
    unsigned layers = ~0u;
    /// What lies on lower layers than this one is drawn only a few times a second: what hardly moves behind a dialog
    /// costs a phone's battery nothing.
    Layer livelyFrom = Layer::Default;
    /// Null draws to the screen.
    std::shared_ptr<RenderImage> target;

    /// The first running camera of the lowest depth that draws to the screen; null if there is none.
    static Camera* Main();
    /// Width by height of what it draws into.
    float Aspect() const;
    /// (0, 0) is the lower left of the view, (1, 1) its upper right.
    Vec3 ViewportToWorld(Vec2 viewport) const;
    Vec2 WorldToViewport(Vec3 world) const;
    /// Screen pixels from the top left.
    Vec3 ScreenToWorld(Vec2 pixels) const;
    Vec2 WorldToScreen(Vec3 world) const;

    /// Draws into its target at once, running or not. Without a screen or a target it does nothing.
    void Shoot() const;

    void Enabled() override;
    void Disabled() override;

private:
    friend class Roster<Camera>;
    int rosterPlace = -1;
};

class RenderImage {
public:
    /// Works without a screen too: the picture then stays empty.
    static std::shared_ptr<RenderImage> Create(int width, int height);
    virtual ~RenderImage() = default;
    virtual Vec2 PixelSize() const = 0;
    /// What was drawn last, as a picture that can be shown.
    virtual SpriteRef AsSprite() = 0;
    /// PNG bytes; empty without a screen.
    virtual std::string ToPng() = 0;
};

}  // namespace engine
