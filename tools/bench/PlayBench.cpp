// Whole frames of the game as a player sees them, OpenGL included, from the start to the map. Once a loading
// screen has gone, no frame may take longer than 16 ms. What is done once counts, too.
// FRAMES=20 also lists the longest frames.

#include <GLES2/gl2.h>
#include <nlohmann/json.hpp>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <thread>

#include "app/Start.h"
#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/files/Files.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/GraphicsContext.h"
#include "engine/host/Headless.h"
#include "engine/scene/SceneManager.h"
#include "game/core/Inspection.h"
#include "game/core/Service.h"
#include "tools/drive/Script.h"

namespace {

using namespace engine;
using game::Inspection;

/// Software drawing keeps up with so many pixels.
constexpr Vec2 Screen{180, 320};

constexpr const char* TwoRows = R"(name Two rows
moves 2
goal yellowcubegoal 4
stars 10 20 30
group 1 : 2*1
board
2 2 2 2
1 1 1 1
)";

/// Every dialog of a level, each for the first time, and the map.
constexpr const char* Story = R"(
wait rest
level LEVEL
wait rest
tap cell 0 1
wait rest
tap cell 0 1
wait object EgoDialog
wait 2
tap object Close
wait object LostDialog
wait 2
tap object TryAgain
wait 1
wait rest
back
wait 1
tap object KeepPlaying
wait 1
tap cell 0 0
wait object WinDialog
wait 4
tap object Continue
wait 8
level LEVEL
wait rest
back
wait 2
tap object Quit
wait 3
tap object Close
wait object ConsentDialog
wait 2
tap object ConsentOkButton
wait 2
tap object LevelButton
wait 2
tap object Close
wait 1
tap object SettingsButton
wait 2
)";

class FrameTimes {
public:
    struct Frame {
        double milliseconds, cpu, time;
        bool isLoading;
        std::string shown;
    };

    /// At the end of a frame: notes how long it took and keeps the pace of a screen.
    void Note()
    {
        glFinish();
        const double took = Seconds() - began, cpu = CpuSeconds() - cpuBegan;
        std::string shown = SceneManager::Current();
        if (Inspection::openDialogs)
            for (const std::string& dialog : Inspection::openDialogs())
                shown += " " + dialog;
        frames.push_back({took * 1000, cpu * 1000, Clock::Time(), Inspection::isLoading(), shown});
        std::this_thread::sleep_for(std::chrono::duration<double>(Headless::Step - took));
        began = Seconds();
        cpuBegan = CpuSeconds();
    }

    std::vector<Frame> frames;

private:
    static double Seconds()
    {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    /// Of this thread, which also draws the pixels: other programs don't disturb it.
    static double CpuSeconds()
    {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    }

    double began = Seconds(), cpuBegan = CpuSeconds();
};

void FirstMinute(benchmark::State& state)
{
    setenv("LP_NUM_THREADS", "0", true);
    setenv("MESA_SHADER_CACHE_DISABLE", "1", true);  // a new player's device has seen no program yet
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    static FrameTimes* times;
    FrameTimes measured;
    times = &measured;
    const std::string home = std::filesystem::temp_directory_path() / "bench-player";
    for (auto _ : state) {
        std::filesystem::remove_all(home);
        std::filesystem::create_directories(home);
        std::ofstream(home + "/level") << TwoRows;
        Files::SetFolders(DATA, home);
        FrameLoop::Reset();
        game::Services::Restart();
        Device::SetScreenSize(Screen);
        GraphicsContext graphics("", int(Screen.x), int(Screen.y), SDL_WINDOW_HIDDEN);
        Graphics::SetLive(true);
        FrameLoop::SetDraw([] {
            Graphics::DrawFrame();
            times->Note();
        });
        app::StartGame();
        std::string story = Story;
        for (std::size_t at; (at = story.find("LEVEL")) != std::string::npos;)
            story.replace(at, 5, home + "/level");
        std::istringstream lines(story);
        drive::Script(std::cout).Run(lines);
        FrameLoop::SetDraw(nullptr);
    }
    std::filesystem::remove_all(home);

    auto& frames = measured.frames;
    std::sort(frames.begin(), frames.end(), [](auto& a, auto& b) { return a.cpu > b.cpu; });
    for (int left = std::getenv("FRAMES") ? std::atoi(std::getenv("FRAMES")) : 0; auto& frame : frames) {
        if (left-- <= 0) break;
        std::fprintf(stderr, "%6.1f ms, %6.1f of the processor, at %6.2f s%s: %s\n", frame.milliseconds, frame.cpu,
                     frame.time, frame.isLoading ? ", loading" : "", frame.shown.c_str());
    }
    double all = 0, slowest = 0;
    int played = 0, late = 0;
    for (auto& frame : frames) {
        if (frame.isLoading) continue;
        ++played;
        all += frame.cpu;
        slowest = std::max(slowest, frame.cpu);
        late += frame.cpu > 16;
    }
    state.counters["frame ms"] = all / played;
    state.counters["slowest frame ms"] = slowest;
    state.counters["above 16 ms"] = late;
}
BENCHMARK(FirstMinute)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
