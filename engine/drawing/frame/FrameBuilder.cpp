#include "engine/drawing/frame/FrameBuilder.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/frame/DrawingOrder.h"
#include "engine/drawing/frame/MaskCutter.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

void BuildPass(const Camera& camera, const std::vector<DrawingOrder::Entry>& order, DrawList& list)
{
    static auto& masks = *new MaskCutter;
    const float height = camera.orthographicSize, width = height * camera.Aspect();
    if (!(height > 0)) return;
    const float pixels = (camera.target ? camera.target->PixelSize() : Device::RenderSize()).y;

    const Matrix& place = camera.GetObject().ToWorld();
    const Vec2 right = place.Turn({width, 0}), up = place.Turn({0, height});
    const Rect seen = Rect::Around(
        {place.x, place.y}, {2 * (std::abs(right.x) + std::abs(up.x)), 2 * (std::abs(right.y) + std::abs(up.y))});
    DrawList::Pass pass;
    pass.view = Matrix{1 / width, 0, 0, 1 / height} * place.Inverse();
    pass.target = camera.target;
    pass.clears = camera.clears;
    pass.background = camera.background;
    list.BeginPass(std::move(pass), seen, pixels / (2 * height));
    masks.BeginPass();
    for (const DrawingOrder::Entry& entry : order) {
        if (!(camera.layers >> unsigned(entry.layer) & 1)) continue;
        if (entry.renderer->masking == Renderer::Masking::None) {
            list.SetStencil(DrawList::Stencil::Free);
            entry.renderer->Draw(list);
        } else {
            masks.Draw(*entry.renderer, list);
        }
    }
    list.EndPass();
}

}  // namespace

void BuildFrame(DrawList& list)
{
    static auto* cameras = new std::vector<Camera*>;
    list.Clear();
    *cameras = Roster<Camera>::All();
    std::sort(cameras->begin(), cameras->end(), [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
    const auto& order = DrawingOrder::Current();
    for (const Camera* camera : *cameras)
        BuildPass(*camera, order, list);
}

void BuildShot(DrawList& list, const Camera& camera)
{
    list.Clear();
    BuildPass(camera, DrawingOrder::Current(), list);
}

}  // namespace engine
