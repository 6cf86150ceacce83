#include "engine/host/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "engine/audio/Speaker.h"
#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/host/DriverLeaks.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/GraphicsContext.h"
#include "engine/input/Input.h"
#include "engine/input/TextInput.h"

namespace engine {

namespace {

/// Opens the screen for as long as the game runs.
class Screen {
public:
    Screen()
    {
        SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
        SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || !IsReal()) {
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw std::runtime_error("There is no display here to open the game's window on.");
        }
    }
    ~Screen() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }

private:
    /// Where it finds no display, SDL takes a driver that shows nothing and reports success.
    static bool IsReal()
    {
        std::string driver = SDL_GetCurrentVideoDriver();
        bool shows = driver != "offscreen" && driver != "dummy" && driver != "evdev";
        return shows || std::getenv("SDL_VIDEODRIVER");
    }
};

/// A phone's shape, as large as the desktop has room for. Phones ignore it.
SDL_Point WindowSize()
{
    SDL_Rect room{0, 0, 1080, 1920};
    SDL_GetDisplayUsableBounds(0, &room);
    int height = std::clamp(room.h * 9 / 10, 480, 1280);
    return {height * 9 / 16, height};
}

/// One run of the game in its window.
class Session {
public:
    Session(const std::string& title, SDL_Point size)
        : graphics(title, size.x, size.y, SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_SHOWN | SDL_WINDOW_RESIZABLE)
    {
        SDL_SetWindowMinimumSize(graphics.Window(), SmallestSide, SmallestSide);
        Measure();
        SDL_StopTextInput();
        FrameLoop::SetDraw([] {
            DriverLeaks ignored;
            Graphics::SetPlayed(Input::IsTouchEnabled());
            hasNewPicture = Graphics::DrawFrame(IsCalm());
        });
    }
    ~Session() { FrameLoop::SetDraw(nullptr); }

    void Run()
    {
        FrameLoop::Start();
        last = SDL_GetPerformanceCounter();
        while (!Device::QuitAsked()) {
            SDL_Event event;
            while (SDL_PollEvent(&event))
                Handle(event);
            if (FrameLoop::IsPaused()) {
                if (SDL_WaitEvent(&event)) Handle(event);
                last = SDL_GetPerformanceCounter();
                continue;
            }
            FollowDevice();
            FrameLoop::Run(Pace());
            if (hasNewPicture) SDL_GL_SwapWindow(graphics.Window());
        }
    }

private:
    static constexpr int SmallestSide = 240;
    /// A tablet's. A wider window has scenery on both sides of the game.
    static constexpr float WidestScreen = 0.75f;

    void Measure()
    {
        int width = 0, height = 0, pixelsWide = 0, pixelsHigh = 0;
        SDL_GetWindowSize(graphics.Window(), &width, &height);
        SDL_GL_GetDrawableSize(graphics.Window(), &pixelsWide, &pixelsHigh);
        if (width <= 0 || height <= 0) return;
        pixelsPerPoint = {float(pixelsWide) / float(width), float(pixelsHigh) / float(height)};
        const Vec2 window{float(pixelsWide), float(pixelsHigh)};
        const Vec2 screen{std::min(window.x, std::round(window.y * WidestScreen)), window.y};
        beside = (window.x - screen.x) / 2;
        Device::SetWindowSize(window);
        Device::SetScreenSize(screen);
        Graphics::ForgetFrame();
    }

    void Handle(const SDL_Event& event)
    {
        switch (event.type) {
            case SDL_QUIT:
            case SDL_APP_TERMINATING:
                return Device::Quit();
            case SDL_APP_WILLENTERBACKGROUND:
                return SetPaused(true);
            case SDL_APP_DIDENTERFOREGROUND:
                return SetPaused(false);
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) SetPaused(true);
                if (event.window.event == SDL_WINDOWEVENT_RESTORED) SetPaused(false);
                if (event.window.event == SDL_WINDOWEVENT_EXPOSED) Graphics::ForgetFrame();
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Measure();
                return;
            // SDL tells the first finger as a mouse.
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) Press(Pixels(event.button.x, event.button.y));
                return;
            case SDL_MOUSEMOTION:
                return Input::MoveTo(Pixels(event.motion.x, event.motion.y));
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) Input::Release(Pixels(event.button.x, event.button.y));
                return;
            case SDL_TEXTINPUT:
                return Type(event.text.text);
            case SDL_KEYDOWN:
                return HandleKey(event.key.keysym.sym, event.key.repeat != 0);
            default:
                return;
        }
    }

    static void HandleKey(SDL_Keycode key, bool repeated)
    {
        if ((key == SDLK_ESCAPE || key == SDLK_AC_BACK) && !repeated) Input::PressBack();
        if (key == SDLK_BACKSPACE) Type("\b");
        if (key == SDLK_RETURN || key == SDLK_KP_ENTER) Type("\n");
    }

    static void Type(const char* text)
    {
        if (TextInput* field = TextInput::Focused()) field->Type(text);
    }

    static void SetPaused(bool paused)
    {
        if (paused) Input::Cancel();
        FrameLoop::SetPaused(paused);
    }

    Vec2 Pixels(int x, int y) const { return Vec2{float(x), float(y)} * pixelsPerPoint - Vec2{beside, 0}; }
    void Press(Vec2 pixels)
    {
        if (pixels.x >= 0 && pixels.x < Device::ScreenSize().x) Input::Press(pixels);
    }

    /// Does what the game has asked of the device since the last frame.
    void FollowDevice()
    {
        bool typing = TextInput::Focused();
        if (typing != bool(SDL_IsTextInputActive())) typing ? SDL_StartTextInput() : SDL_StopTextInput();
        if (Device::NeverSleeps() == bool(SDL_IsScreenSaverEnabled()))
            Device::NeverSleeps() ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
        if (int wanted = Device::VerticalSync(); wanted != interval) SDL_GL_SetSwapInterval(interval = wanted);
    }

    /// Waits until the next frame is due; the seconds since the last one. Screens that wait for themselves set the
    /// pace, except where they are faster than the game wants to be.
    double Pace()
    {
        double frequency = double(SDL_GetPerformanceFrequency());
        double due = 1. / std::max(1, Device::FrameRate());
        double passed = double(SDL_GetPerformanceCounter() - last) / frequency;
        if (due - passed > 0.002) SDL_Delay(Uint32((due - passed) * 1000));
        Uint64 now = SDL_GetPerformanceCounter();
        passed = double(now - last) / frequency;
        last = now;
        return passed;
    }

    /// Nobody has touched it for a moment.
    static bool IsCalm()
    {
        constexpr double Moment = 1;
        const double now = Clock::RealTime();
        if (Input::GetCoverTouch()) touched = now;
        return now - touched > Moment;
    }

    static inline bool hasNewPicture = false;
    static inline double touched = 0;
    GraphicsContext graphics;
    Vec2 pixelsPerPoint{1, 1};
    float beside = 0;  ///< pixels on each side of the game
    Uint64 last = 0;
    int interval = -1;
};

}  // namespace

void Window::Run(const std::string& title, const std::function<void()>& start)
{
    Screen screen;
    Graphics::SetLive(true);
    start();  // first, for it can have pictures read while the window opens
    Session session(title, WindowSize());
    Speaker::Open();
    session.Run();
    FrameLoop::Quit();
    Speaker::Close();
}

}  // namespace engine
