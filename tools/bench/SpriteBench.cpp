// 10,000 moving pictures, OpenGL included. They may cost the processor no more than the same scene drawn with SDL's own
// renderer.

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/GraphicsContext.h"
#include "engine/scene/Object.h"

namespace {

using namespace engine;

constexpr int Count = 10'000, Side = 8;  // pixels
constexpr int Width = 320, Height = 480;

/// Where a picture is in a frame, in pixels.
Vec2 PlaceOf(int index, int frame)
{
    // Index and frame alone decide the place, so both benchmarks draw the same scene. A picture
    // moves one pixel in x and two in y per frame and wraps at the edges: picture 10 in frame 5 is
    // at (370 + 5) % 320 = 55 and (610 + 10) % 480 = 140.
    return {float((index * 37 + frame) % Width), float((index * 61 + frame * 2) % Height)};
}

std::vector<unsigned char> Pixels()
{
    return std::vector<unsigned char>(Side * Side * 4, 200);
}

void MovingSprites(benchmark::State& state)
{
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    FrameLoop::Reset();
    Clock::UseVirtual(1'700'000'000);
    Device::SetScreenSize({Width, Height});
    GraphicsContext graphics("", Width, Height, SDL_WINDOW_HIDDEN);
    Object::Create("camera").Add<Camera>().orthographicSize = Height / PixelsPerUnit / 2;
    SpriteRef picture = Sprites::FromPixels(Side, Side, Pixels().data(), "picture");
    std::vector<Ref<Object>> objects;
    for (int i = 0; i < Count; ++i) {
        Object& object = Object::Create("sprite");
        object.Add<SpriteRenderer>(picture);
        objects.push_back(object);
    }
    FrameLoop::SetDraw([] { Graphics::DrawFrame(); });
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // PlaceOf counts from a corner, the scene from its middle. Less half the screen, x runs
        // from -160 to 159 and y from -240 to 239 pixels, which the division turns into world
        // units.
        for (int i = 0; i < Count; ++i)
            objects[size_t(i)]->SetLocalPosition((PlaceOf(i, frame) - Vec2{Width, Height} / 2) / PixelsPerUnit);
        FrameLoop::Run(1. / 60);
        // Swapped within the timed loop, as SDL_RenderPresent is below, so that both figures
        // include handing over the picture.
        SDL_GL_SwapWindow(graphics.Window());
    }
    // Taken away while the window still exists: `graphics` is destroyed at the end of this scope,
    // and a later frame must not draw into it.
    FrameLoop::SetDraw(nullptr);
    FrameLoop::Reset();
}
BENCHMARK(MovingSprites)->Unit(benchmark::kMicrosecond);

void MovingSpritesBySdl(benchmark::State& state)
{
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, Width, Height, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    SDL_Texture* picture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, Side, Side);
    // SDL gives a null renderer for a null window and a null texture for a null renderer, so this
    // one check catches a failure of any of the three calls above.
    if (!picture) return state.SkipWithError(SDL_GetError());
    // The last argument is the length of a row: 32 bytes, eight rows of which make up the 256
    // bytes of Pixels().
    SDL_UpdateTexture(picture, nullptr, Pixels().data(), Side * 4);
    SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_BLEND);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        SDL_RenderClear(renderer);
        for (int i = 0; i < Count; ++i) {
            const Vec2 place = PlaceOf(i, frame);
            const SDL_FRect to{place.x, place.y, Side, Side};
            SDL_RenderCopyExF(renderer, picture, nullptr, &to, 0, nullptr, SDL_FLIP_NONE);
        }
        SDL_RenderPresent(renderer);
    }
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
}
BENCHMARK(MovingSpritesBySdl)->Unit(benchmark::kMicrosecond);

}  // namespace
