#pragma once
#include <cstdint>

namespace engine {

/// The five clocks. Each can be set on its own by a test or a script; between calls they only move with the frame.
class Clock {
public:
    /// Starts at 1 with the first frame and is the same for everything in it.
    static int Frame();
    /// Game time in seconds since start, scaled, each frame at most a third of a second.
    static double Time();
    /// What this frame added to `Time`.
    static float Delta();
    static float UnscaledDelta();
    /// Seconds since the program started; goes on while the game is paused.
    static double RealTime();
    /// Seconds since 1970 in UTC, with fractions.
    static double Utc();
    /// The device's local offset from UTC in seconds.
    static int UtcOffset();

    static float TimeScale();
    static void SetTimeScale(float scale);

    /// Moves the wall clock only, as a player does in the device's settings.
    static void ShiftUtc(double seconds);
    static void SetUtc(double seconds);
    static void SetUtcOffset(int seconds);
    static void ShiftRealTime(double seconds);

    /// On the virtual clock real time and UTC follow the frames; otherwise they are the machine's.
    static void UseVirtual(double utcAtStart);
    static bool IsVirtual();
    /// Called by the frame loop with the real time that has passed.
    static void Advance(double realSeconds);
    static void Reset();
};

}  // namespace engine
