// What a cheap phone would feel, measured in the window's own loop with a slow disk: a player who has won 1,800 levels
// starts the game, looks around, plays and wins. Each figure stands beside its goal. MINUTES=10 goes on for so long
// afterwards, touching whatever there is; FRAMES=20 lists the longest frames.

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <vector>

#include "app/Start.h"
#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Window.h"
#include "engine/scene/SceneManager.h"
#include "game/core/Inspection.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogManager.h"
#include "tools/bench/phone/Visitor.h"
#include "tools/bench/phone/Witness.h"

namespace bench {

namespace {

using namespace engine;
using game::Inspection;

/// The disk of a cheap phone.
constexpr double SecondsPerFile = 0.004, BytesPerSecond = 40e6;
constexpr double LongestFrame = 0.008;
constexpr double Megabyte = 1e6;

constexpr const char* EasyLevel = R"(name Two rows
moves 9
goal yellowcubegoal 4
stars 10 20 30
group 1 : 2*1
board
2 2 2 2
1 1 1 1
)";

// A timed frame with what the game was doing at its end: `time` counts from Diary::began, and
// `shown` holds the scene's name followed by those of the open dialogs.
struct Note : Witness::Frame {
    double time;
    bool isLoading, isWhole;
    std::string shown;
};

/// Since the window was opened.
struct Diary {
    double began = 0;
    std::vector<Note> frames;

    void Add(const Witness::Frame& frame)
    {
        std::string shown = SceneManager::Current();
        if (Inspection::openDialogs)
            for (const std::string& dialog : Inspection::openDialogs())
                shown += " " + dialog;
        // As long as the game hasn't set its isLoading hook, a frame counts as loading, which
        // keeps it out of the figures for played frames.
        frames.push_back({frame, Witness::Now() - began, !Inspection::isLoading || Inspection::isLoading(),
                          Graphics::ShowsAll(), shown});
    }
};
// Filled through Witness::onFrame while the window runs. Tour reads it for the stretches in which
// it rests, NoteFrames and TellLongest read all of it afterwards.
Diary diary;

// Goals are upper limits, even for pictures a second: a screen at rest should seldom need a new
// one.
struct Figure {
    const char* name;
    double goal, value;
};
std::vector<Figure> figures;

/// The state of things on a screen that nobody touches.
struct Rest {
    double megabytes = 0, drawCalls = 0, picturesPerSecond = 0;
};

// The visit itself, as one routine that suspends between touches so that the game's loop goes on.
// What it measures on the way goes into `figures`; the frames are noted beside it, in the diary.
class Tour : public Visitor {
public:
    void FirstFrame() override { StartRoutine(Go()); }

private:
    Routine Go()
    {
        // Ready means that a touch would do something: the map has loaded, and either a dialog is
        // open or the buttons accept clicks.
        co_await Until{[] {
            auto* buttons = game::SpriteButtonListener::InstanceOrNull();
            return SceneManager::Current() == "NewMapScene" && !Inspection::isLoading() &&
                   (game::DialogManager::Instance().AreThereActiveDialogs() ||
                    (buttons && !buttons->AreClicksBlocked()));
        }};
        figures.push_back({"start: touches, seconds", 0.8, Witness::Now() - diary.began});
        co_await CloseDialogs();
        Rest map, level;
        co_await Rests(&map);
        co_await LookAround();
        const std::string home = Files::HomeFolder();
        Inspection::playLevel("1800");
        // Arrive returns at once if nothing is loading. The pause gives the level time to start
        // doing so; without it the tour could go on while still on the map.
        co_await RealSeconds{0.5};
        co_await Arrive();
        co_await RealSeconds{2};
        co_await Rests(&level);
        // The small level that CheapPhone has written to the home folder, chosen by its path
        // instead of a number.
        Inspection::playLevel(home + "/level");
        co_await RealSeconds{0.5};
        co_await Arrive();
        co_await RealSeconds{3};
        co_await PlayLevel();
        co_await RealSeconds{5};
        co_await TapObject("Continue");
        co_await Arrive();
        co_await CloseDialogs();
        figures.push_back({"map: megabytes of pictures drawn", 36, map.megabytes});
        figures.push_back({"map: draw calls", 26, map.drawCalls});
        figures.push_back({"map: pictures a second at rest", 30, map.picturesPerSecond});
        figures.push_back({"level: megabytes of pictures drawn", 46, level.megabytes});
        // The peak up to this point, both levels included. Unlike the megabytes from Rests, it
        // counts pictures that the driver holds without their being drawn.
        figures.push_back({"most megabytes of pictures", 105, double(Witness::mostPictureBytes) / Megabyte});
        figures.push_back({"level: draw calls", 26, level.drawCalls});
        figures.push_back({"level: pictures a second at rest", 30, level.picturesPerSecond});
        // The figures above are settled by now, but the frames of the wandering still reach the
        // diary and so count in NoteFrames.
        if (const char* minutes = std::getenv("MINUTES")) co_await Wander(60 * std::atof(minutes));
        Device::Quit();
    }

    // Lets ten seconds pass, then watches four. The result goes through a pointer, so the Rest
    // must outlive the wait; Go keeps both of its own as locals of the routine.
    Routine Rests(Rest* found)
    {
        constexpr double Watched = 4, Forgotten = 10;  // what has greeted the player
        co_await RealSeconds{Forgotten};
        const size_t from = diary.frames.size();
        // Called for its side effect: it empties the set of drawn pictures, so that the call at
        // the end covers the watched seconds alone.
        Witness::DrawnPictureBytes();
        co_await RealSeconds{Watched};
        // Pictures a second are worked out from the share of frames shown, at 60 frames a second,
        // not from the clock. With 240 frames noted and 120 of them shown, that is 60 * 120 / 240
        // = 30. The lower bound of 1 avoids a division by zero if no frame was noted.
        const auto frames = double(diary.frames.size() - from);
        int shown = 0, calls = 0;
        for (size_t i = from; i < diary.frames.size(); ++i) {
            shown += diary.frames[i].isShown;
            if (diary.frames[i].isShown) calls = std::max(calls, diary.frames[i].drawCalls);
        }
        *found = {double(Witness::DrawnPictureBytes()) / Megabyte, double(calls), 60 * shown / std::max(frames, 1.)};
    }

    Routine LookAround()
    {
        for (const char* button : {"Land", "LevelButton", "SettingsButton"}) {
            co_await TapObject(button);
            co_await RealSeconds{1.5};
            const Vec2 screen = Device::ScreenSize();
            co_await Drag({screen.x / 2, screen.y * 0.7f}, {screen.x / 2, screen.y * 0.3f}, 0.3);
            co_await RealSeconds{1};
            co_await TapObject("Close");
            co_await RealSeconds{1};
        }
        constexpr double GivesUpAfter = 10;
        double longest = 0;
        // Two rounds over the same tabs: the first makes the pages known, the second is timed.
        // Only the longest wait of the second becomes a figure.
        for (const bool isKnown : {false, true})
            for (const char* tab : {"ShopTab", "LivesTab", "TeamTab", "LeaderboardTab", "MapTab"}) {
                const Ref<Object> pages = game::MapManager::Instance().CurrentContainerManager->Container;
                // Read before the tap, since the pages may begin to move during the frames that
                // the tap itself takes. The wait below then ends at once.
                const float place = pages->LocalPosition().x;
                co_await TapObject(tab);
                const double tapped = Witness::Now();
                // A tab that moves nothing would hold up the tour for good. After ten seconds it
                // goes on, and in the second round that wait shows up in the figure.
                co_await Until{
                    [=] { return pages->LocalPosition().x != place || Witness::Now() > tapped + GivesUpAfter; }};
                if (isKnown) longest = std::max(longest, Witness::Now() - tapped);
                co_await RealSeconds{1.5};
            }
        figures.push_back({"map: a known page comes after, seconds", 0.1, longest});
    }
};

// Takes the frames by value because it sorts them; the diary keeps its order of time. Without
// FRAMES nothing is printed.
void TellLongest(std::vector<Note> frames)
{
    std::ranges::sort(frames, std::greater{}, &Note::cpu);
    const char* wanted = std::getenv("FRAMES");
    for (size_t i = 0; wanted && i < frames.size() && i < size_t(std::atoi(wanted)); ++i) {
        const Note& frame = frames[i];
        std::fprintf(stderr, "%6.1f ms, %5.1f of work, %5.1f MB sent, at %6.2f s%s: %s\n", frame.seconds * 1e3,
                     frame.cpu * 1e3, double(frame.sentBytes) / Megabyte, frame.time,
                     frame.isLoading ? ", loading"
                     : frame.isWhole ? ""
                                     : ", incomplete",
                     frame.shown.c_str());
    }
}

// Turns the diary into figures. Loading frames count towards the first picture and the megabytes
// sent, but not towards the played frames, which the player would feel.
void NoteFrames()
{
    double firstPicture = 0, sent = 0, longest = 0;
    int late = 0, waits = 0, incomplete = 0;
    for (const Note& frame : diary.frames) {
        // Tested before firstPicture is set, so the frame that shows the first picture isn't held
        // against the limit itself, only those after it. Zero stands for no picture yet.
        if (firstPicture > 0) sent = std::max(sent, double(frame.sentBytes) / Megabyte);
        if (frame.isShown && firstPicture == 0) firstPicture = frame.time;
        if (frame.isLoading) continue;
        longest = std::max(longest, frame.cpu);
        incomplete += !frame.isWhole;
        late += frame.cpu > LongestFrame;
        // Counts frames, not files: one that waited for three files adds 1.
        waits += frame.filesRead > 0;
    }
    figures.push_back({"start: first picture, seconds", 0.3, firstPicture});
    figures.push_back({"most megabytes sent in a frame after it", 6, sent});
    figures.push_back({"played frames that wait for a file", 0, double(waits)});
    figures.push_back({"played frames that lack a picture", 0, double(incomplete)});
    figures.push_back({"longest played frame, ms of work", LongestFrame * 1e3, longest * 1e3});
    figures.push_back({"played frames above 8 ms of work", 0, double(late)});
}

void CheapPhone(benchmark::State& state)
{
    setenv("LP_NUM_THREADS", "0", true);  // pixels are drawn while the picture is shown, which isn't the game's work
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    // Without a display SDL draws offscreen. The last argument leaves a driver that the
    // environment already names in place.
    if (!std::getenv("DISPLAY")) setenv("SDL_VIDEODRIVER", "offscreen", false);
    const std::string home = std::filesystem::temp_directory_path() / "bench-phone";
    for (auto _ : state) {
        figures.clear();
        std::filesystem::remove_all(home);
        std::filesystem::create_directories(home);
        // The stream is a temporary, closed at the end of the statement, so the level is complete
        // on the disk before the game can open it.
        std::ofstream(home + "/level") << EasyLevel;
        Files::SetFolders(DATA, home);
        FrameLoop::Reset();
        game::LevelHelper::Instance().SaveOrUpdateLevel(1799, 10'000, 3);
        Preferences::Set(game::PlayerPrefsKeys::CONSENT_STATUS, 1);
        Witness::secondsPerFile = SecondsPerFile;
        Witness::secondsPerByte = 1 / BytesPerSecond;
        Witness::onFrame = [](const Witness::Frame& frame) { diary.Add(frame); };
        // Set right before the window opens: the times of the frames and the seconds until the
        // first touch count from here.
        diary = {Witness::Now(), {}};
        // Tour ends the run with Device::Quit. The frames are evaluated after the loop, when the
        // diary is complete.
        Window::Run("", [] {
            app::StartGame();
            Visitor::Enter<Tour>();
        });
        Witness::onFrame = nullptr;
        // At zero the replaced read() passes straight through, so what follows here isn't slowed
        // down.
        Witness::secondsPerByte = 0;
    }
    std::filesystem::remove_all(home);
    NoteFrames();
    TellLongest(diary.frames);
    std::fprintf(stderr, "%-40s %8s %8s\n", "", "now", "at most");
    // A figure is marked once it is more than one percent above its goal: with a goal of 30, 30.2
    // passes and 30.5 is marked. With a goal of 0, anything above it is.
    for (const Figure& figure : figures)
        std::fprintf(stderr, "%-40s %8.2f %8.1f%s\n", figure.name, figure.value, figure.goal,
                     figure.value > 1.01 * figure.goal ? "  <--" : "");
}
// A single visit: a second would clear the figures and the diary of the first.
BENCHMARK(CheapPhone)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace

}  // namespace bench
