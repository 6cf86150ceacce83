/*
 * Turns cameras into passes of a draw list. BuildFrame takes the running cameras by depth, and
 * BuildPass adds what each sees from the common drawing order. One camera may have its lower
 * layers drawn into an image that is reused for a moment, with the lively layers drawn over it in
 * a second pass. BuildShot does a single camera without that image.
 */
#include "engine/drawing/frame/FrameBuilder.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/frame/DrawingOrder.h"
#include "engine/drawing/frame/MaskCutter.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

/// What a pass draws of a camera's view, and where.
struct Scope {
    Layer first = Layer::Default, last = Layer::Dialogs;
    std::shared_ptr<RenderImage> target;
    /// Lies behind it all.
    RenderImage* backdrop = nullptr;
};

void BuildPass(const Camera& camera, const Scope& scope, const std::vector<DrawingOrder::Entry>& order, DrawList& list)
{
    static auto& masks = *new MaskCutter;
    // Both are half sizes, measured from the middle of the view. A size that is zero, negative or
    // not a number adds no pass at all.
    const float height = camera.orthographicSize, width = height * camera.Aspect();
    if (!(height > 0)) return;
    const float pixels = (scope.target ? scope.target->PixelSize() : Device::RenderSize()).y;

    const Matrix& place = camera.GetObject().ToWorld();
    const Vec2 middle{place.x, place.y}, right = place.Turn({width, 0}), up = place.Turn({0, height});
    // The upright box around a view that may be turned: half sizes of 8 and 5 give 16 by 10, and
    // 10 by 16 after a quarter turn.
    const Rect seen =
        Rect::Around(middle, {2 * (std::abs(right.x) + std::abs(up.x)), 2 * (std::abs(right.y) + std::abs(up.y))});
    DrawList::Pass pass;
    // The inverse brings the world into the camera's space, then the scale takes the half sizes to
    // 1.
    pass.view = Matrix{1 / width, 0, 0, 1 / height} * place.Inverse();
    pass.target = scope.target;
    pass.clears = camera.clears;
    pass.background = camera.background;
    list.BeginPass(std::move(pass), seen, pixels / (2 * height));
    masks.BeginPass();
    // The brush still has the flag of the last pass, and the backdrop must not count as
    // decoration.
    list.SetDecorates(false);
    if (scope.backdrop) {
        list.SetBrush(White, {});
        // Covers the view exactly. Top and bottom of the part are swapped, since OpenGL stores
        // what it draws from the bottom row up.
        list.Quad(*scope.backdrop->AsSprite()->texture,
                  {middle - right - up, middle + right - up, middle + right + up, middle - right + up},
                  {0, Whole, Whole, 0});
    }
    for (const DrawingOrder::Entry& entry : order) {
        // Each bit of `layers` lets one layer through; both ends of the scope belong to it.
        if (!(camera.layers >> unsigned(entry.layer) & 1) || entry.layer < scope.first || entry.layer > scope.last)
            continue;
        list.SetDecorates(entry.renderer->decorates);
        if (entry.renderer->masking == Renderer::Masking::None) {
            // The renderer before may have left a mask on. Without one, this changes nothing and
            // the batch goes on.
            list.SetStencil(DrawList::Stencil::Free);
            entry.renderer->Draw(list);
        } else {
            masks.Draw(*entry.renderer, list);
        }
    }
    list.EndPass();
}

/// The lower layers of the camera that has calm ones, as they were a moment ago.
struct CalmPicture {
    static constexpr double Lasts = 0.25;  // seconds

    // Only compared, never followed, so the camera may be gone by now.
    const Camera* camera = nullptr;
    Layer below = Layer::Default;
    std::shared_ptr<RenderImage> image;
    double ends = 0;
};

/// For one camera: others that ask for it draw all they see.
void BuildCalmPass(const Camera& camera, CalmPicture& calm, const std::vector<DrawingOrder::Entry>& order,
                   DrawList& list)
{
    const Vec2 size = Device::RenderSize();
    const double now = Clock::RealTime();
    // Starting anew also resets the camera and the end, so a fresh image is always drawn below
    // before it is shown.
    if (!calm.image || calm.image->PixelSize() != size) calm = {.image = RenderImage::Create(int(size.x), int(size.y))};
    // A picture drawn at 10 seconds is used again until 10.25, unless the camera or the border
    // between its layers changes.
    if (calm.camera != &camera || calm.below != camera.livelyFrom || now >= calm.ends) {
        calm.camera = &camera;
        calm.below = camera.livelyFrom;
        calm.ends = now + CalmPicture::Lasts;
        // Ends one layer below the lively ones. BuildFrame doesn't come here with the lowest layer
        // as the border, so there is one to end at.
        BuildPass(camera, {.last = Layer(int(calm.below) - 1), .target = calm.image}, order, list);
    }
    // Has to follow the pass above, whose image it shows.
    BuildPass(camera, {.first = calm.below, .backdrop = calm.image.get()}, order, list);
}

}  // namespace

void BuildFrame(DrawList& list, bool lastWasWhole)
{
    static auto* cameras = new std::vector<Camera*>;
    static auto* calm = new CalmPicture;
    list.Clear();
    *cameras = Roster<Camera>::All();
    std::sort(cameras->begin(), cameras->end(), [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
    const auto& order = DrawingOrder::Current();
    // The image may lack the same pictures as the last frame, so it is made to run out at once.
    if (!lastWasWhole) calm->ends = 0;
    bool anyCalm = false;
    for (const Camera* camera : *cameras) {
        // The exchange comes last because it is reached only by a camera that fits all else: the
        // first finds false and gets the calm picture, later ones find true and draw everything.
        if (camera->livelyFrom == Layer::Default || camera->target || !camera->clears || std::exchange(anyCalm, true))
            BuildPass(*camera, {.target = camera->target}, order, list);
        else
            BuildCalmPass(*camera, *calm, order, list);
    }
    // Frees the image when no camera uses it.
    if (!anyCalm) *calm = {};
}

void BuildShot(DrawList& list, const Camera& camera)
{
    list.Clear();
    BuildPass(camera, {.target = camera.target}, DrawingOrder::Current(), list);
}

}  // namespace engine
