#pragma once
#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

// What flies to a display hits it: the display gives way and springs back.

/// Those that land in one frame or the next count as one hit.
inline bool IsNewHit(int& lastFrame)
{
    if (Clock::Frame() - lastFrame < 2) return false;
    lastFrame = Clock::Frame();
    return true;
}

inline Tween GiveWay(Object& display)
{
    constexpr float Pressed = 0.9f, Seconds = 0.1f;
    display.SetLocalScale(1);
    Sequence steps(display);
    steps.Append(Tween::Scale(display, Pressed, Seconds)).Append(Tween::Scale(display, 1, Seconds));
    return steps;
}

}  // namespace game
