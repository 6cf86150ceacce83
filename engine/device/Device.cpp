/*
 * Answers questions about the device from the system and SDL, and keeps the settings for screen,
 * window and frames in one `state`. On the virtual clock the model, system, language, connection
 * and keyboard don't depend on the machine. `openUrl`, `reachability` and `language` go before
 * both when they are set. Setters only store, except that a new screen size also adapts the render
 * size and tells `screenChanged`.
 */
#include "engine/device/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <openssl/rand.h>
#include <sys/utsname.h>

#include <cmath>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

struct State {
    // A zero `render` or `window` means that none was set: its getter then gives the screen's
    // size.
    Vec2 screen{1080, 1920}, render, window;
    std::string surroundings;
    int frameRate = 60;
    bool verticalSync = true, neverSleeps = false, quitAsked = false;
} state;

std::string NewId()
{
    unsigned char bytes[16];
    RAND_bytes(bytes, sizeof bytes);  // not the game's own chance: two players with the same seed are two players
    std::string id;
    for (unsigned char byte : bytes) {
        // Two digits a byte, the upper half first: 16 bytes make the 32 characters that `UniqueId`
        // expects of a saved id.
        id += "0123456789abcdef"[byte >> 4];
        id += "0123456789abcdef"[byte & 15];
    }
    return id;
}

Device::Reach FindReach()
{
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return Device::Reach::None;
    auto reach = Device::Reach::None;
    for (ifaddrs* at = all; at; at = at->ifa_next) {
        // The loopback, and interfaces that have no address or aren't running, say nothing about a
        // connection.
        if (!at->ifa_addr || (at->ifa_flags & IFF_LOOPBACK) || !(at->ifa_flags & IFF_RUNNING)) continue;
        if (at->ifa_addr->sa_family != AF_INET && at->ifa_addr->sa_family != AF_INET6) continue;
        std::string_view name = at->ifa_name;
        bool mobile = name.starts_with("rmnet") || name.starts_with("ccmni") || name.starts_with("ww");
        // Whatever isn't mobile by its name counts as `Wifi`, a cable too. `Wifi` wins in either
        // order: it replaces `Mobile`, while `Mobile` only replaces `None`.
        if (!mobile) reach = Device::Reach::Wifi;
        if (mobile && reach == Device::Reach::None) reach = Device::Reach::Mobile;
    }
    // Only now, because `name` points into this list.
    freeifaddrs(all);
    return reach;
}

}  // namespace

Signal<> Device::screenChanged;
std::function<void(const std::string&)> Device::openUrl;
std::function<Device::Reach()> Device::reachability;
std::string Device::language;

std::string Device::Model()
{
    auto name = Files::Read("/sys/devices/virtual/dmi/id/product_name");
    // Only the first line counts; without a line break `find` gives `npos` and `substr` takes
    // everything.
    std::string model = name ? name->substr(0, name->find('\n')) : "";
    return model.empty() || Clock::IsVirtual() ? "Computer" : model;
}

std::string Device::OperatingSystem()
{
    utsname about{};
    if (Clock::IsVirtual() || uname(&about) != 0) return "Linux";
    return std::string(about.sysname) + " " + about.release;
}

std::string Device::UniqueId()
{
    std::string path = Files::HomeFolder() + "/device-id";
    // A file of any other length is not taken as an id, and is written anew below.
    if (auto id = Files::Read(path); id && id->size() == 32) return *id;
    static std::string unsaved;
    // Kept in memory so that the id stays the same during this run even if it can't be written. On
    // the virtual clock each call that finds no saved id makes a new one.
    if (unsaved.empty() || Clock::IsVirtual()) unsaved = NewId();
    Files::Write(path, unsaved);
    return unsaved;
}

std::string Device::Language()
{
    if (!language.empty()) return language;
    SDL_Locale* preferred = Clock::IsVirtual() ? nullptr : SDL_GetPreferredLocales();
    std::string found = preferred ? preferred->language : "en";
    if (preferred && preferred->country) found += std::string("-") + preferred->country;
    // One call frees the whole list with its strings, which `found` has copied by now.
    SDL_free(preferred);
    return found;
}

std::string Device::Platform()
{
#ifdef __ANDROID__
    return "android";
#else
    return "linux";
#endif
}

Device::Reach Device::Reachability()
{
    // A replacement goes first, even on the virtual clock.
    if (reachability) return reachability();
    return Clock::IsVirtual() ? Reach::Wifi : FindReach();
}

float Device::KeyboardPart()
{
    constexpr float Usual = 0.45f;  // nobody tells how high it is
    return Clock::IsVirtual() || SDL_HasScreenKeyboardSupport() ? Usual : 0;
}

void Device::OpenUrl(const std::string& url)
{
    if (openUrl)
        openUrl(url);
    else if (!Clock::IsVirtual())
        SDL_OpenURL(url.c_str());
}

void Device::Quit()
{
    // Only a note; nothing is ended here, and whoever runs the frames has to ask `QuitAsked`.
    state.quitAsked = true;
}
bool Device::QuitAsked()
{
    return state.quitAsked;
}
Vec2 Device::ScreenSize()
{
    return state.screen;
}
void Device::SetScreenSize(Vec2 pixels)
{
    // Listeners hear of real changes only. Refusing sizes below 1 also keeps the division by
    // `state.screen.x` below from meeting a zero.
    if (pixels == state.screen || pixels.x < 1 || pixels.y < 1) return;
    if (state.render != Vec2{}) {
        // Needs the old screen width, so it comes before `state.screen` is replaced. With 540x960
        // rendered for 1080x1920 the part is 0.5, and a new screen of 1440x2560 renders 720x1280.
        const float part = state.render.x / state.screen.x;
        state.render = {std::round(pixels.x * part), std::round(pixels.y * part)};
    }
    state.screen = pixels;
    // Last, so that listeners who ask find both new sizes.
    screenChanged();
}
Vec2 Device::WindowSize()
{
    return state.window == Vec2{} ? state.screen : state.window;
}
void Device::SetWindowSize(Vec2 pixels)
{
    state.window = pixels;
}
const std::string& Device::Surroundings()
{
    return state.surroundings;
}
void Device::SetSurroundings(std::string picture)
{
    state.surroundings = std::move(picture);
}
Vec2 Device::RenderSize()
{
    return state.render == Vec2{} ? state.screen : state.render;
}
void Device::SetRenderSize(Vec2 pixels)
{
    // A zero size makes it follow the screen again.
    state.render = pixels;
}
void Device::SetFrameRate(int framesPerSecond)
{
    state.frameRate = framesPerSecond;
}
int Device::FrameRate()
{
    return state.frameRate;
}
void Device::SetVerticalSync(bool on)
{
    state.verticalSync = on;
}
bool Device::VerticalSync()
{
    return state.verticalSync;
}
void Device::SetNeverSleeps(bool on)
{
    state.neverSleeps = on;
}
bool Device::NeverSleeps()
{
    return state.neverSleeps;
}

void Device::Reset()
{
    // Back to the defaults of `State`; the listeners of `screenChanged` stay and aren't told.
    state = {};
    openUrl = nullptr;
    reachability = nullptr;
    language.clear();
}

}  // namespace engine
