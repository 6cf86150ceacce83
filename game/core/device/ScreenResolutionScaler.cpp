/*
 * Asks for a smaller render size, then waits in a routine until the device reports the new width
 * or time runs out, and tells the result through `done`. A timeout is stored in the preferences,
 * and later calls test for it before they touch the resolution.
 */
#include "game/core/device/ScreenResolutionScaler.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/PlayerPrefsKeys.h"

namespace game {

namespace {
constexpr int SmallestWidth = 800;
constexpr float Timeout = 2;
}  // namespace

void ScreenResolutionScaler::SetResolution(Done done)
{
    const Vec2 screen = Device::ScreenSize();
    const int width = int(screen.x), height = int(screen.y);
    if (width <= SmallestWidth || IsAlreadyTimeout()) return done("Resolution Not Changed", 0);
    // A width of 1080 becomes 864; 900 would give 720 and is raised to 800.
    const int newWidth = int(std::max(float(width) * 0.8f, float(SmallestWidth)));
    // Multiplied before dividing, as integers would lose the ratio otherwise: 864 * 1920 / 1080 =
    // 1536.
    const int newHeight = newWidth * height / width;
    Device::SetRenderSize({float(newWidth), float(newHeight)});
    LogManager::Debug(LogTags::InitialManager, "Set resolution to: {0}x{1}", newHeight, newWidth);
    RoutineRunner::Instance().Start(WaitForNewResolution(newWidth, std::move(done)), nullptr);
}

bool ScreenResolutionScaler::IsAlreadyTimeout()
{
    return Preferences::Has(PlayerPrefsKeys::RESOLUTION_TIMEOUT);
}

Routine ScreenResolutionScaler::WaitForNewResolution(int width, Done done)
{
    const double end = Clock::Time() + Timeout;
    auto changed = [width] { return int(Device::RenderSize().x) == width; };
    co_await NextFrame{};
    co_await Until{[=] { return changed() || Clock::Time() >= end; }};
    // Asked again because either condition ends the wait. A change seen right at the deadline
    // still counts as success.
    if (changed()) {
        co_await EndOfFrame{};
        done("Resolution Changed", 0);
    } else {
        Preferences::Set(PlayerPrefsKeys::RESOLUTION_TIMEOUT, 1);
        done("Resolution Timeout", Timeout);
    }
}

}  // namespace game
