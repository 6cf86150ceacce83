/*
 * Keeps all clocks in one state that Advance moves once a frame. Game time is the sum of the
 * frames' deltas, while real time and UTC come from the machine or, on the virtual clock, from
 * sums of their own, with the shifts added to either.
 */
#include "engine/core/Clock.h"

#include <algorithm>
#include <chrono>
#include <ctime>

#include "engine/core/Interlude.h"

namespace engine {

namespace {

constexpr double LongestFrame = 1. / 3;

struct State {
    int frame = 0;
    double time = 0, real = 0, utc = 0;
    float delta = 0, unscaled = 0, scale = 1;
    double realShift = 0, utcShift = 0;
    int utcOffset = 0;
    bool offsetGiven = false, isVirtual = false;
} state;

const auto start = std::chrono::steady_clock::now();

// The steady clock doesn't jump when somebody sets the device's time.
double Monotonic()
{
    using namespace std::chrono;
    return duration<double>(steady_clock::now() - start).count();
}

double SystemUtc()
{
    using namespace std::chrono;
    return duration<double>(system_clock::now().time_since_epoch()).count();
}

}  // namespace

int Clock::Frame()
{
    return state.frame;
}
double Clock::Time()
{
    return state.time;
}
float Clock::Delta()
{
    return state.delta;
}
float Clock::UnscaledDelta()
{
    return state.unscaled;
}
double Clock::RealTime()
{
    return (state.isVirtual ? state.real : Monotonic()) + state.realShift;
}
double Clock::Utc()
{
    return (state.isVirtual ? state.utc : SystemUtc()) + state.utcShift;
}

int Clock::UtcOffset()
{
    // On the virtual clock the offset is 0 unless given, so the machine's time zone has no
    // influence.
    if (state.offsetGiven || state.isVirtual) return state.utcOffset;
    std::time_t now = std::time_t(Utc());
    std::tm local{};
    localtime_r(&now, &local);
    return int(local.tm_gmtoff);
}

float Clock::TimeScale()
{
    return state.scale;
}
void Clock::SetTimeScale(float scale)
{
    state.scale = std::max(0.f, scale);
}
void Clock::ShiftUtc(double seconds)
{
    state.utcShift += seconds;
}
void Clock::SetUtc(double seconds)
{
    // If Utc() reads 1000 with a shift of 50, setting 1200 makes the shift 250.
    state.utcShift += seconds - Utc();
}
void Clock::ShiftRealTime(double seconds)
{
    state.realShift += seconds;
}

void Clock::SetUtcOffset(int seconds)
{
    state.utcOffset = seconds;
    state.offsetGiven = true;
}

// Shifts made before stay in force and are added to utcAtStart.
void Clock::UseVirtual(double utcAtStart)
{
    state.isVirtual = true;
    state.utc = utcAtStart;
    state.real = 0;
}

bool Clock::IsVirtual()
{
    return state.isVirtual;
}

void Clock::Advance(double realSeconds)
{
    ++state.frame;
    state.real += realSeconds;
    state.utc += realSeconds;
    // A frame of 2 seconds counts as a third; at scale 0.5 Delta is then a sixth.
    state.unscaled = float(std::min(realSeconds, LongestFrame));
    state.delta = Interlude::IsOn() ? 0 : state.unscaled * state.scale;
    state.time += state.delta;
}

void Clock::Reset()
{
    // `start` stays, so the machine's RealTime doesn't begin again at 0.
    state = {};
}

}  // namespace engine
