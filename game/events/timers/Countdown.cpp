/*
 * Shows the time until a fixed end as text beside a clock hand. Start turns the seconds into a
 * point on the real-time clock, and everything shown is worked out from that point, so missed
 * ticks don't matter. While it is enabled, TimerHelper calls DecreaseTimeLeft, which turns the
 * hand and refreshes the text; the refresh that finds no time left deregisters it and sends
 * Finished.
 */
#include "game/events/timers/Countdown.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/shell/texts/StringFormatUtils.h"

namespace game {

Countdown& Countdown::AddTo(Screen& screen)
{
    // The two parts meet without a gap: the clock is centred at -1.25 and ends at -0.825, where
    // the text, 2.5 wide around 0.425, begins.
    constexpr float Clock = 0.85f;
    constexpr Vec2 Time{2.5f, 0.8f};
    Screen parts = screen.Group({Clock + Time.x, Clock}, "Countdown");
    auto& countdown = parts.GetObject().Add<Countdown>();
    countdown.AddClock(parts.At(-Time.x / 2, 0), Clock);
    countdown.TimeLeft = parts.At(Clock / 2, 0).Value("", "time", Time);
    return countdown;
}

void Countdown::AddClock(Screen& screen, float size)
{
    Screen clock = screen.Group({size, size}, "Clock");
    clock.At(0, 0).Picture("ui/clock_face", {size, size});
    ClockHand = clock.At(0, -0.047f * size).Picture("ui/clock_hand", {0.14f * size, 0.32f * size}).GetObject();
}

void Countdown::Start(std::int64_t seconds)
{
    end = Clock::RealTime() + double(std::max<std::int64_t>(seconds, 0));
    counting |= seconds > 0;  // an end that wasn't told yet still will be
    // If it isn't running yet, Enabled registers it later, because counting stays set.
    if (counting && IsRunning()) TimerHelper::Instance().RegisterTimer(*this);
    Show();
}

std::int64_t Countdown::SecondsLeft() const
{
    // Rounded, so a slightly late tick with 4.98 seconds left still shows 5.
    return std::max<std::int64_t>(std::llround(end - Clock::RealTime()), 0);
}

void Countdown::Show() const
{
    std::int64_t left = SecondsLeft();
    if (!TimeLeft) return;
    TimeLeft->text = left <= 0 ? Texts::Get("CL_Finished")
                     : InWords ? StringFormatUtils::FormatTimeLeftString(int(left), true)
                               : StringFormatUtils::FormatSeconds(int(left), true);
}

void Countdown::Refresh()
{
    Show();
    if (!counting || SecondsLeft() > 0) return;
    // Cleared before Finished is sent, so that a listener can call Start again without its new
    // countdown being undone here.
    counting = false;
    TimerHelper::Instance().DeregisterTimer(*this);
    Finished();
}

void Countdown::DecreaseTimeLeft()
{
    if (ClockHand) {
        // A quarter turn each second: with 7 left it goes from 0 to -90, with 6 from -90 to -180,
        // with 4 from -270 to -360.
        float angle = 90 * float(SecondsLeft() % 4) - 360;  // clockwise
        ClockHand->SetLocalRotation(angle + 90);
        Tween::Rotate(*ClockHand, angle, 0.2f).SetEase(Ease::OutBack);
    }
    Refresh();
}

void Countdown::Enabled()
{
    if (!counting) return;
    TimerHelper::Instance().RegisterTimer(*this);
    Refresh();
}

void Countdown::Disabled()
{
    // Instance would create a helper only to deregister from it.
    if (auto* helper = TimerHelper::InstanceOrNull()) helper->DeregisterTimer(*this);
}

void Countdown::Paused(bool paused)
{
    if (!paused && counting) Refresh();
}

}  // namespace game
