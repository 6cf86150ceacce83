#include "engine/host/Headless.h"

#include <SDL.h>

#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Lateness.h"
#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/host/DriverLeaks.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/GraphicsContext.h"

namespace engine {

namespace {

std::unique_ptr<GraphicsContext> graphics;  // since the first picture
std::size_t seen = 0;                       // how many things were there to be drawn at the last look

/// Pictures that come late have to be asked for, as on a player's screen. As long as all are there and nothing appears,
/// a look now and then finds what has only moved into view: most of a frame's work is to find out what it shows.
void Look()
{
    constexpr int NowAndThen = 12;  // frames
    const std::size_t shown = Roster<Renderer>::All().size();
    if (Graphics::ShowsAll() && shown == seen && Clock::Frame() % NowAndThen != 0) return;
    seen = shown;
    Graphics::PrepareFrame();
}

void LookOn()
{
    FrameLoop::SetDraw(Lateness::IsOn() ? Look : nullptr);
}

}  // namespace

void Headless::Start(const Settings& settings)
{
    FrameLoop::Reset();
    Clock::UseVirtual(settings.utc);
    Random::Seed(settings.seed);
    Device::SetScreenSize(settings.screen);
    Device::SetRenderSize(settings.screen);
    Lateness::Start(settings.late, settings.seed);
    seen = 0;
    LookOn();
}

void Headless::RunFrame()
{
    FrameLoop::Run(Step);
}

void Headless::Resize(Vec2 screen)
{
    graphics.reset();  // the next picture opens it with the new size
    Device::SetScreenSize(screen);
}

void Headless::Quit()
{
    FrameLoop::Quit();
    graphics.reset();
}

Image Headless::Capture()
{
    DriverLeaks ignored;
    if (!graphics) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
        Vec2 size = Device::ScreenSize();
        graphics = std::make_unique<GraphicsContext>("", int(size.x), int(size.y), SDL_WINDOW_HIDDEN);
    }
    static Image picture;
    FrameLoop::SetDraw([] {
        Graphics::DrawFrame();
        picture = Graphics::Capture();
    });
    RunFrame();
    LookOn();
    return std::exchange(picture, {});
}

}  // namespace engine
