/*
 * Moves the shine of a sprite from 0 to 1, then hides it and pauses, over and over.
 */
#include "game/playscreen/dialogs/end/StarSlider.h"

#include "engine/core/Clock.h"
#include "engine/scene/Object.h"

namespace game {

void StarSlider::Created()
{
    star = GetObject().Get<SpriteRenderer>();
    // Orders 0, 1 and 2 begin after 0, 0.5 and 1 second.
    start = Clock::Time() + 0.5 * order;
}

void StarSlider::Update()
{
    double now = Clock::Time();
    if (now < start || now < waitUntil || !star) return;
    // One sweep takes 1 / 1.6, about 0.63 seconds.
    place += 1.6f * Clock::Delta();
    if (place > 1) {
        place = 0;
        waitUntil = now + 2;
        star->effect.shine = -1;
    } else {
        star->effect.shine = place;
    }
}

}  // namespace game
