#include "engine/drawing/frame/Graphics.h"

#include <GLES2/gl2.h>

#include <algorithm>

#include "engine/core/Lateness.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/drawing/frame/FrameBuilder.h"
#include "engine/drawing/frame/Painter.h"
#include "engine/drawing/frame/RenderTarget.h"
#include "engine/drawing/text/Font.h"

namespace engine {

namespace {

bool open = false, live = false, isPlayed = true;
std::shared_ptr<RenderImage> smaller;  // the screen of a device that draws fewer pixels

/// The frame that is being built, and the one that is shown.
struct Frames {
    DrawList next, shown;
    Vec2 shownSize;  // nothing is shown yet, or it can't stay
    std::string shownBeside;
    bool anyShown = Lateness::IsOn();  // then the first one shows as well what is missing
    /// Whether all its pictures were there.
    bool isWhole = false;
    /// The last one was not only prepared.
    bool wasDrawn = false;
    /// The last one differed by decoration only and was left out.
    bool wasSpared = false;
};

Frames& Both()
{
    static auto* frames = new Frames;
    return *frames;
}

bool IsReady(const DrawList::Batch& batch)
{
    return !Graphics::IsLive() || !batch.texture || batch.texture->IsReady();
}

/// Whether drawing the next frame would give the picture that is there; decoration may differ if asked for.
bool IsShown(const Frames& frames, bool sparesDecoration)
{
    if (frames.shownSize != Device::RenderSize() || frames.shownBeside != Device::Surroundings()) return false;
    const auto isCurrent = [](const Texture* texture) { return !texture || texture->IsCurrent(); };
    for (const DrawList::Batch& batch : frames.next.Batches())
        if (!isCurrent(batch.texture) || !isCurrent(batch.letters)) return false;
    return sparesDecoration ? frames.next.IsLike(frames.shown) : frames.next == frames.shown;
}

/// Only the very first picture is worth a wait: there is nothing else to see yet.
Missing WhatIsMissing()
{
    return Graphics::IsLive() && Both().anyShown ? Missing::LeftOut : Missing::Awaited;
}

bool ShowsScreen(const DrawList& list)
{
    return std::any_of(list.Passes().begin(), list.Passes().end(),
                       [](const DrawList::Pass& pass) { return !pass.target; });
}

/// A slow device draws fewer pixels than its screen has.
void SubmitFrame(const DrawList& list)
{
    const Vec2 size = Device::RenderSize();
    if (size == Device::ScreenSize() || !ShowsScreen(list)) {
        smaller.reset();
        Painter::Draw(list, WhatIsMissing());
        return;
    }
    if (!smaller || smaller->PixelSize() != size) smaller = RenderImage::Create(int(size.x), int(size.y));
    Painter::Draw(list, WhatIsMissing(), smaller.get());

    static auto* copy = new DrawList;
    copy->Clear();
    copy->BeginPass({}, {-1, -1, 2, 2}, 1);
    copy->SetBrush(White, {});
    copy->Quad(*smaller->AsSprite()->texture, {{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}}, {0, Whole, Whole, 0});
    copy->EndPass();
    Painter::Draw(*copy, Missing::Awaited);
}

/// What a window shows on both sides of the game; null where there is no room.
const SpriteRef& Surroundings()
{
    static auto* shown = new SpriteRef;
    if (Device::WindowSize().x <= Device::ScreenSize().x || Device::Surroundings().empty())
        shown->reset();
    else if (!*shown || (*shown)->name != Device::Surroundings())
        *shown = Sprites::Get(Device::Surroundings());
    return *shown;
}

/// The middle of the picture, as large as covers all of the window.
void DrawSurroundings()
{
    constexpr float Dim = 0.7f;
    const Vec2 window = Device::WindowSize();
    const SpriteRef& shown = Surroundings();
    if (!shown || !Sprites::IsReady(shown)) return;
    const Sprite& picture = *shown;
    const float shape = window.x / window.y * picture.height / picture.width;
    const float across = std::min(1.f, shape), down = std::min(1.f, 1 / shape);  // seen parts of the picture
    const float edge = Device::ScreenSize().x / window.x;                        // of the game, from the middle
    static auto* list = new DrawList;
    list->Clear();
    list->BeginPass({}, {-1, -1, 2, 2}, 1);
    list->SetBrush({Dim, Dim, Dim, 1}, {});
    auto u = [&](float x) { return ToWhole(std::lerp(picture.u0, picture.u1, (1 + x * across) / 2)); };
    auto v = [&](float y) { return ToWhole(std::lerp(picture.v0, picture.v1, (1 + y * down) / 2)); };
    for (auto [left, right] : {std::pair(-1.f, -edge), std::pair(edge, 1.f)})
        list->Quad(*picture.texture, {{{left, -1}, {right, -1}, {right, 1}, {left, 1}}},
                   {u(left), v(-1), u(right), v(1)});
    list->EndPass();
    Painter::DrawOnWindow(*list, WhatIsMissing());
}

}  // namespace

bool Graphics::Open()
{
    if (open) return true;
    if (glGetError() != GL_NO_ERROR) {
        Log::Error("no usable OpenGL ES 2 context");
        return false;
    }
    Painter::Open();
    open = true;
    return true;
}

bool Graphics::IsOpen()
{
    return open;
}

void Graphics::Close()
{
    if (!open) return;
    Both() = {};
    live = false;
    smaller.reset();
    Texture::FreeAll();
    Painter::Close();
    open = false;
}

void Graphics::PrepareFrame()
{
    Font::TidyPictures();
    Frames& frames = Both();
    BuildFrame(frames.next, std::exchange(frames.wasDrawn, false) && frames.isWhole);
    frames.isWhole = Sprites::IsReady(Surroundings());
    for (const DrawList::Batch& batch : frames.next.Batches())
        frames.isWhole &= IsReady(batch);  // asks for each that isn't
}

bool Graphics::DrawFrame(bool sparesDecoration)
{
    if (!open) return false;
    PrepareFrame();
    Frames& frames = Both();
    frames.wasDrawn = true;
    if (!frames.isWhole && !frames.anyShown) {
        PictureTexture::WorkOn(isPlayed);
        frames.isWhole = true;
    }
    bool changed = !IsShown(frames, false);
    frames.wasSpared = changed && sparesDecoration && !frames.wasSpared && IsShown(frames, true);
    changed &= !frames.wasSpared;
    const bool isNew = changed && ShowsScreen(frames.next);
    if (changed) {
        SubmitFrame(frames.next);
        DrawSurroundings();
        frames.shownBeside = Device::Surroundings();
        frames.shownSize = frames.isWhole ? Device::RenderSize() : Vec2{};
        frames.anyShown |= !frames.next.Batches().empty();
        std::swap(frames.next, frames.shown);
    }
    Painter::TryNextWay();
    if (live) PictureTexture::WorkOn(isPlayed);
    return isNew;
}

void Graphics::SetLive(bool on)
{
    live = on;
}

void Graphics::SetPlayed(bool on)
{
    isPlayed = on;
}

bool Graphics::IsLive()
{
    return live || Lateness::IsOn();
}

bool Graphics::ShowsAll()
{
    return Both().isWhole;
}

void Graphics::ForgetFrame()
{
    Both().shownSize = {};
}

void Camera::Shoot() const
{
    if (!open || !target) return;
    static auto* list = new DrawList;
    BuildShot(*list, *this);
    Painter::Draw(*list, WhatIsMissing());
    Graphics::ForgetFrame();  // which may show the target
}

Image Graphics::Capture()
{
    if (!open) return {};
    const Vec2 size = Device::ScreenSize();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Image image = ReadPixels(int(size.x), int(size.y));
    for (size_t i = 3; i < image.pixels.size(); i += 4)
        image.pixels[i] = 255;
    return image;
}

}  // namespace engine
