#pragma once
#include <functional>
#include <string>

#include "engine/core/Signal.h"
#include "engine/core/Vector.h"

namespace engine {

/// What the device tells and does.
class Device {
public:
    static std::string Model();
    static std::string OperatingSystem();
    /// Stays the same for an installation.
    static std::string UniqueId();
    /// With the country where it is known: "en", "zh-TW".
    static std::string Language();
    /// "android", "linux"...
    static std::string Platform();
    enum class Reach { None, Mobile, Wifi };
    static Reach Reachability();
    /// The part of the screen, from below, that the device's own keyboard covers while the player writes. 0: the keys
    /// are elsewhere.
    static float KeyboardPart();
    static void OpenUrl(const std::string& url);
    /// Ends the program in an orderly way after this frame.
    static void Quit();
    static bool QuitAsked();

    /// Pixels.
    static Vec2 ScreenSize();
    /// What the game renders keeps its part of the screen.
    static void SetScreenSize(Vec2 pixels);
    /// A window can change its size at any time, a phone when it is unfolded or shares its screen.
    static Signal<> screenChanged;
    /// Of the window. Where it is wider than the screen that the game gets, the game stands in its middle.
    static Vec2 WindowSize();
    static void SetWindowSize(Vec2 pixels);
    /// The picture beside the game there, by its name in the art.
    static const std::string& Surroundings();
    static void SetSurroundings(std::string picture);
    /// Pixels that the game renders; the picture is scaled to the screen.
    static Vec2 RenderSize();
    static void SetRenderSize(Vec2 pixels);
    static void SetFrameRate(int framesPerSecond);
    static int FrameRate();
    static void SetVerticalSync(bool on);
    static bool VerticalSync();
    static void SetNeverSleeps(bool on);
    static bool NeverSleeps();
    /// Everything as at the program's start.
    static void Reset();

    /// Scripts and tests replace what the device would do or say.
    static std::function<void(const std::string&)> openUrl;
    static std::function<Reach()> reachability;
    static std::string language;
};

}  // namespace engine
