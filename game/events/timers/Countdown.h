#pragma once
#include <cstdint>

#include "engine/core/Signal.h"
#include "engine/drawing/TextRenderer.h"
#include "game/events/timers/TimerHelper.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// Shows the time that is left until something ends, "05:12:30", while a clock's hand turns with it:
///
///     Countdown& left = Countdown::AddTo(page);
///     left.Finished.Listen(dialog, &InfoDialog::ShowResult);
///     left.Start(event.Duration());
///
/// It goes on while it is hidden, and while the player is away.
class Countdown : public Component, public ITimer {
public:
    /// A clock with the time beside it; the next part of the screen.
    static Countdown& AddTo(Screen& screen);
    /// The next part of the screen; its hand moves with each second.
    void AddClock(Screen& screen, float size);

    Ref<TextRenderer> TimeLeft;
    /// May be missing.
    Ref<Object> ClockHand;
    /// "2d 5h" instead, for what lasts long.
    bool InWords = false;

    /// With nothing left it says so at once, and tells only of an end that it has counted down to.
    void Start(std::int64_t seconds);
    std::int64_t SecondsLeft() const;
    /// The time has run out while it was shown, or since.
    Signal<> Finished;

    void DecreaseTimeLeft() override;
    void Enabled() override;
    void Disabled() override;
    void Paused(bool paused) override;

private:
    void Refresh();
    void Show() const;

    /// On the clock that goes on while the game is paused.
    double end = 0;
    bool counting = false;
};

}  // namespace game
