/*
 * Collects log lines in a short queue and draws them with the frame rate and the last network
 * message. Lines come from the `add` methods and from a listener on the engine's log, and both go
 * through `Lines::Add` under its lock. `Update` runs the frame count and refreshes the label from
 * `Text`, but only while `bShow` is set.
 */
#include "game/core/developer/DebugManager.h"

#include <cmath>
#include <deque>
#include <mutex>
#include <sstream>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/scene/Object.h"
#include "game/core/logging/LogFormat.h"

namespace game {

namespace {
constexpr const char* Normal = "#00FF00";
constexpr const char* Yellow = "#FFEB04";
constexpr const char* Red = "#FF0000";
constexpr double UpdateInterval = 1;
}  // namespace

// Held by a shared pointer, so a listener still running on another thread has valid lines after
// the overlay is gone. The lock guards `kept` and `writes`.
struct DebugManager::Lines {
    struct Line {
        std::string text;
        const char* color;
    };
    std::mutex lock;
    std::deque<Line> kept;
    std::string path;
    bool writes = false;

    void Add(const std::string& text, const char* color)
    {
        std::lock_guard guard(lock);
        // With 15 lines kept, the next one pushes out the oldest.
        if (kept.size() >= MostLines) kept.pop_front();
        kept.push_back({text, color});
        // Written under the lock, so the file has the lines in the order of the queue.
        if (writes) Files::Append(path, text + "\r\n");
    }
};

DebugManager::DebugManager() : lines(std::make_shared<Lines>()) {}

void DebugManager::Created()
{
    lines->path = Files::HomeFolder() + "/log.txt";
    lines->Add("log path = " + lines->path, Normal);
    Files::Delete(lines->path);
    // Captures the shared lines and not `this`, so it doesn't depend on the overlay's lifetime.
    listener = Log::AddListener([lines = lines](LogLevel level, const std::string& message) {
        // `addLog` and `addWarining` add their own lines; letting lower levels through would show
        // those twice.
        if (level < LogLevel::Error) return;
        std::istringstream parts(message);
        // Each line of a message counts by itself: one of 20 lines leaves its last 15.
        for (std::string part; std::getline(parts, part);)
            lines->Add(part, Red);
    });
    lastInterval = Clock::RealTime();
}

void DebugManager::Destroyed()
{
    closeWriter();
    Log::RemoveListener(listener);
}

void DebugManager::Update()
{
    if (!bShow) {
        // The label is made when the overlay is first drawn, so there may be none to hide.
        if (label) label->GetObject().SetActive(false);
        return;
    }
    ++frames;
    if (double passed = Clock::RealTime() - lastInterval; passed > UpdateInterval) {
        // For example, 61 frames in 1.02 seconds give 59.8, which `Text` rounds to 60.
        fps = float(frames / passed);
        frames = 0;
        lastInterval = Clock::RealTime();
    }
    Camera* camera = Camera::Main();
    if (!camera) return;
    if (!label) {
        label = Object::Create("DebugText", &GetObject()).Add<TextRenderer>("", 24, Layer::Dialogs, 10000);
        label->font = "text";
        label->align = Align::Left;
        label->alignVertical = AlignVertical::Top;
    }
    label->GetObject().SetActive(true);
    const Vec3 corner = camera->ViewportToWorld({0, 1}), middle = camera->ViewportToWorld({0.5f, 0.5f});
    // The box is twice the way from the middle to the upper left corner, which is the whole view:
    // a corner at (-4, 3) and a middle at (0, 0) give 8 by 6.
    label->box = {2 * (middle.x - corner.x), 2 * (corner.y - middle.y)};
    label->GetObject().SetPosition(middle);
    label->text = Text();
}

void DebugManager::addLog(const std::string& message)
{
    Log::Info(message);
    lines->Add(message, Normal);
}

void DebugManager::addWarining(const std::string& message)
{
    Log::Warning(message);
    lines->Add(message, Yellow);
}

void DebugManager::addError(const std::string& message, bool thrown)
{
    if (thrown)
        Log::Error(message);  // comes back through the listener
    else
        lines->Add(message, Red);
}

void DebugManager::addNetWork(int messageId)
{
    lastNetRecvTime = Clock::Time();
    lastNetRecvMsgId = messageId;
}

void DebugManager::initWriter()
{
    std::lock_guard guard(lines->lock);
    lines->writes = true;
}

void DebugManager::closeWriter()
{
    std::lock_guard guard(lines->lock);
    lines->writes = false;
}

std::string DebugManager::Text() const
{
    std::string text;
    {
        // The lock is held only while the lines are copied, so other threads can log during the
        // rest.
        std::lock_guard guard(lines->lock);
        for (const auto& line : lines->kept)
            text += std::string("<color=") + line.color + ">" + line.text + "</color>\n";
    }
    const Vec2 screen = Device::ScreenSize();
    text +=
        FillPlaceholders("@{0}X{1},FPS:{2}", {TextOf(int(screen.x)), TextOf(int(screen.y)), TextOf(std::lround(fps))});
    // Shown once a message with an id above 0 has come. The seconds since then are cut, not
    // rounded: 2.9 shows as 2.
    if (lastNetRecvMsgId > 0)
        text += FillPlaceholders("\nLast Recv Time:{0}  recvMsgId={1}",
                                 {TextOf(int(Clock::Time() - lastNetRecvTime)), TextOf(lastNetRecvMsgId)});
    return text;
}

}  // namespace game
