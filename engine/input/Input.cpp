/*
 * Turns device events, which come at any moment, into one touch that stays the same for a whole
 * frame. Press, MoveTo, Release and Cancel queue phases, NextFrame takes at most one of them a
 * frame, and the getters only read the result. A tap that begins and ends between two frames is
 * thus still seen as Began in one frame and Ended in the next.
 */
#include "engine/input/Input.h"

#include <deque>
#include <utility>

#include "engine/core/Interlude.h"

namespace engine {

namespace {

struct State {
    std::deque<Touch> waiting;  // phases that no frame has seen yet
    Touch touch;
    bool touching = false;             // the frame sees a touch
    bool down = false;                 // as the device tells it
    bool enabled = true, seen = true;  // whether touches are shown, and this one was from its beginning
    bool backAsked = false, backPressed = false;
    bool covered = false;  // when the frame began
} state;

void Push(Touch::Phase phase, Vec2 place)
{
    state.waiting.push_back({phase, place, {}});
}

Vec2 LastPlace()
{
    // The newest queued place, for the touch on show can be several phases behind.
    return state.waiting.empty() ? state.touch.position : state.waiting.back().position;
}

bool IsEnd(Touch::Phase phase)
{
    return phase == Touch::Phase::Ended || phase == Touch::Phase::Cancelled;
}

}  // namespace

const Touch* Input::GetTouch()
{
    return state.touching && state.enabled && state.seen && !Interlude::IsOn() ? &state.touch : nullptr;
}
void Input::SetTouchEnabled(bool on)
{
    state.enabled = on;
    if (!on) state.seen = false;
}
bool Input::IsTouchEnabled()
{
    return state.enabled;
}
bool Input::BackPressed()
{
    // Uses the state from the frame's start too, so a back press that ends an interlude in this
    // frame doesn't also reach the game.
    return state.backPressed && !state.covered && !Interlude::IsOn();
}
const Touch* Input::GetCoverTouch()
{
    return state.touching ? &state.touch : nullptr;
}
bool Input::CoverBackPressed()
{
    return state.backPressed;
}

void Input::Press(Vec2 pixels)
{
    // A second press without a release between them is dropped.
    if (std::exchange(state.down, true)) return;
    Push(Touch::Phase::Began, pixels);
}

void Input::MoveTo(Vec2 pixels)
{
    if (!state.down) return;
    // Moves in a row become one: three between two frames take a single frame and keep the last
    // place, so the queue doesn't fall behind.
    if (!state.waiting.empty() && state.waiting.back().phase == Touch::Phase::Moved)
        state.waiting.back().position = pixels;
    else
        Push(Touch::Phase::Moved, pixels);
}

void Input::Release(Vec2 pixels)
{
    if (std::exchange(state.down, false)) Push(Touch::Phase::Ended, pixels);
}

void Input::Cancel()
{
    if (std::exchange(state.down, false)) Push(Touch::Phase::Cancelled, LastPlace());
}

void Input::PressBack()
{
    state.backAsked = true;
}

void Input::NextFrame()
{
    // Lasts one frame, and several presses since the last one count as one.
    state.backPressed = std::exchange(state.backAsked, false);
    if (!state.waiting.empty()) {
        Touch next = state.waiting.front();
        state.waiting.pop_front();
        // Measured from the touch last shown, so it has to come before that is replaced: from x 10
        // to x 14 gives 4.
        next.delta = next.phase == Touch::Phase::Began ? Vec2{} : next.position - state.touch.position;
        // Decided at the beginning of a touch; switching touches on halfway doesn't bring it back.
        if (next.phase == Touch::Phase::Began) state.seen = state.enabled;
        state.touch = next;
        state.touching = true;
    } else if (state.touching && IsEnd(state.touch.phase)) {
        // The end has been on show for one frame, and nothing new waits.
        state.touching = false;
    } else if (state.touching) {
        state.touch.phase = Touch::Phase::Stationary;
        state.touch.delta = {};
    }
    state.covered = Interlude::IsOn();
    if (state.covered) state.seen = false;  // nor later, when a finger is still down
}

void Input::Reset()
{
    state = {};
}

}  // namespace engine
