/*
 * Keeps a marked button asleep until it has stayed near one place for Moment seconds; Update
 * restarts that wait through Settle whenever the button has moved too far.
 */
#include "game/shell/buttons/Weighty.h"

#include "engine/core/Clock.h"
#include "game/shell/buttons/BaseButton.h"

namespace game {

void Weighty::Mark(BaseButton& button)
{
    button.GetObject().Add<Weighty>();
}

bool Weighty::IsAwake(const BaseButton& button)
{
    const auto* mark = button.GetObject().Get<Weighty>();
    // Unmarked buttons are awake at once; one that settled at 10.0 s wakes at 10.8 s.
    return !mark || Clock::Time() - mark->since >= Moment;
}

void Weighty::Update()
{
    constexpr float Swing = 0.5f;  // what sways or springs stands all the same
    // Measured from the place where it last settled, not from the last frame, so a slow slide adds
    // up too.
    if ((Vec2(GetObject().Position()) - place).Length() > Swing) Settle();
}

void Weighty::Settle()
{
    place = GetObject().Position();
    since = Clock::Time();
}

}  // namespace game
