// A frame of the engine up to the calls to OpenGL. A full scene has to stay below 2 ms, in under 40 draw calls.

#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/frame/FrameBuilder.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/host/FrameLoop.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

namespace {

using namespace engine;

// Shared by the draw callback, which fills it, and the benchmarks, which read their counters from
// it.
DrawList list;

/// Moves a row of objects, as falling pieces are moved.
class Mover : public Component {
public:
    std::vector<Ref<Object>> moved;
    void Update() override
    {
        // One sine for the whole row, added to the positions anew in each update, so every object
        // in the list changes its place by at most 0.01 a frame.
        const float sway = float(std::sin(Clock::Time())) * 0.01f;
        for (auto& object : moved)
            object->SetLocalPosition(object->LocalPosition() + Vec3{sway, 0});
    }
};

// Runs without end, one step of rotation a frame. The reference is taken by value because the
// coroutine outlives the call that starts it.
Routine Turn(Ref<Object> object)
{
    for (;;) {
        co_await NextFrame{};
        object->SetLocalRotation(object->LocalRotation() + 1);
    }
}

SpriteRef Picture(int number)
{
    const std::vector<unsigned char> pixels(64 * 64 * 4, 255);
    return Sprites::FromPixels(64, 64, pixels.data(), "picture " + std::to_string(number));
}

// Builds a running scene from nothing and resets the frame loop at both ends, so that one
// benchmark's objects don't burden the next. Tweens take the first objects and routines the
// following ones, so tweens + routines must not exceed sprites: with 500 and 200, they use objects
// 0 to 499 and 500 to 699.
struct Scene {
    Scene(int sprites, int tweens, int routines, int systems)
    {
        FrameLoop::Reset();
        Clock::UseVirtual(1'700'000'000);
        Device::SetScreenSize({1080, 1920});
        FrameLoop::SetDraw([] { BuildFrame(list); });
        Object::Create("camera").Add<Camera>().orthographicSize = 9.6f;
        std::vector<SpriteRef> pictures;
        for (int i = 0; i < 4; ++i)
            pictures.push_back(Picture(i));

        Object& board = Object::Create("board");
        auto& mover = board.Add<Mover>();
        std::vector<Object*> objects;
        for (int i = 0; i < sprites; ++i) {
            Object& object = Object::Create("sprite", &board);
            // A grid of 50 columns: 2000 sprites fill 40 rows, from -5 to 4.8 across and from -9
            // to 6.6 upwards.
            object.SetLocalPosition({float(i % 50) * 0.2f - 5, float(i / 50) * 0.4f - 9});
            const int order = i % 10;  // what lies together comes from one page
            // Sprite 13 gets order 3, picture 3 and layer 1. Equal orders share a picture.
            object.Add<SpriteRenderer>(pictures[size_t(order) % 4], Layer(i % 3), order);
            mover.moved.push_back(object);
            objects.push_back(&object);
        }
        for (int i = 0; i < tweens; ++i)
            Tween::Scale(*objects[size_t(i)], 1.2f, 0.5f).SetLoops(-1, Loop::BackAndForth);
        // Each routine gets a Mover of its own, whose list is empty, so it moves nothing besides.
        for (int i = 0; i < routines; ++i)
            board.Add<Mover>().StartRoutine(Turn(*objects[size_t(tweens + i)]));
        for (int i = 0; i < systems; ++i) {
            auto& particles = Object::Create("particles", &board).Add<ParticleSystem>();
            particles.sprites = {pictures[0]};
            particles.loops = true;
            particles.perSecond = 60;
            particles.spin = {-90, 90};
            particles.Play();
        }
        // Two seconds of game time before any measuring, so that tweens, routines and particles
        // are under way.
        for (int i = 0; i < 120; ++i)
            FrameLoop::Run(1. / 60);
    }
    ~Scene()
    {
        FrameLoop::SetDraw(nullptr);
        FrameLoop::Reset();
    }
};

void FullScene(benchmark::State& state)
{
    Scene scene(2000, 500, 200, 20);
    for (auto _ : state)
        FrameLoop::Run(1. / 60);
    // The counters describe the last frame drawn. Three indices make a triangle.
    state.counters["draw calls"] = double(list.Batches().size());
    state.counters["triangles"] = list.Indices().Size() / 3;
}
BENCHMARK(FullScene)->Unit(benchmark::kMicrosecond);

/// What drawing alone takes of it.
void FullSceneDrawing(benchmark::State& state)
{
    // The frame loop stands still while measuring, so the same unchanged scene is built each time.
    Scene scene(2000, 0, 0, 0);
    for (auto _ : state)
        BuildFrame(list);
}
BENCHMARK(FullSceneDrawing)->Unit(benchmark::kMicrosecond);

/// Without a screen, as scripts and tests run.
void FullSceneUnseen(benchmark::State& state)
{
    Scene scene(2000, 500, 200, 20);
    // Only after the scene is set up, which installs a draw callback of its own. The difference
    // from FullScene is the cost of drawing.
    FrameLoop::SetDraw(nullptr);
    for (auto _ : state)
        FrameLoop::Run(1. / 60);
}
BENCHMARK(FullSceneUnseen)->Unit(benchmark::kMicrosecond);

}  // namespace
