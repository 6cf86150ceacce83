// Frames of the largest blast there is, two disco balls on a full board, up to the calls to OpenGL. The slowest frame
// has to stay below 4 ms.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/frame/FrameBuilder.h"
#include "engine/files/Files.h"
#include "engine/host/FrameLoop.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/watch/HintManager.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/LevelSource.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

// Filled by the draw callback that OpenBoard sets, and read after each frame to count triangles.
DrawList list;

/// Of this thread, in milliseconds.
double CpuTime()
{
    // This clock stands still while the thread waits, so other programs hardly disturb the
    // figures.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// Starts the engine afresh and opens a board, so that each iteration meets the same state. The
// level has to be in LevelLoader::Given before the frames below run.
void OpenBoard()
{
    FrameLoop::Reset();
    Files::SetFolders(DATA, Files::HomeFolder());
    Clock::UseVirtual(1'700'000'000);
    Device::SetScreenSize({1080, 1920});
    FrameLoop::SetDraw([] { BuildFrame(list); });
    ParticlePool::ShowsEffects = true;  // whatever ran before
    RegisterItems();
    auto& camera = Object::Create("Camera").Add<Camera>();
    camera.orthographicSize = 9;
    CameraHelper::CurrentCamera = camera;
    Object& managers = Object::Create("Managers");
    managers.Add<ParticlePool>();

    std::string rows;
    // Writes the rows from y = 8 down to 0. In row 4 the cells x = 4 and 5 get 88, side by side;
    // all others get 21.
    for (int y = 8; y >= 0; --y, rows += '\n')
        for (int x = 0; x < 9; ++x)
            rows += y == 4 && (x == 4 || x == 5) ? "88 " : "21 ";
    LevelLoader::Given = ParseLevelSource(
        "name Bench\nmoves 9\ngoal duckgoal 9\nstars 1 2 3\ngroup 1 : 1*1 2*1 3*1 4*1\nboard\n" + rows, "bench");
    auto& builder = Object::Create("LevelBuilder").Add<LevelBuilder>();
    builder.CellContainer = Object::Create("CellContainer", &Object::Create("Panel"));
    // One second of game time, so that opening the level doesn't count as part of the blast.
    for (int i = 0; i < 60; ++i)
        FrameLoop::Run(1. / 60);
}

void TwoDiscoBalls(benchmark::State& state)
{
    double slowest = 0, all = 0;
    int frames = 0;
    uint32_t triangles = 0;
    for (auto _ : state) {
        // Keeps the setup out of the benchmark's own time. The counters below don't depend on
        // that, as they sum only the frames timed one by one.
        state.PauseTiming();
        OpenBoard();
        Level& level = *LevelBuilder::ActiveLevel();
        // Touches one of the two neighbouring 88 cells; the frames that follow play out the
        // result.
        level.CurrentGrid->UserPerfomedTouchOnCell(level.CurrentGrid->At(4, 4));
        state.ResumeTiming();
        // Six seconds of game time. The frame count runs on over all iterations, as it divides the
        // sum at the end.
        for (int i = 0; i < 360; ++i, ++frames) {
            double start = CpuTime();
            FrameLoop::Run(1. / 60);
            double took = CpuTime() - start;
            slowest = std::max(slowest, took);
            all += took;
            // The largest frame counts here, not the last, because the number changes during the
            // blast.
            triangles = std::max(triangles, list.Indices().Size() / 3);
        }
    }
    state.counters["slowest frame ms"] = slowest;
    state.counters["triangles"] = triangles;
    state.counters["frame ms"] = all / frames;
}
BENCHMARK(TwoDiscoBalls)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace game
