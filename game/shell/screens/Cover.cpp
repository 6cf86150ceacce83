/*
 * Runs a layer above the game with its own camera and touch reading. Created starts the interlude
 * and makes the camera, and FitView sizes that camera and hands half the view's extents to the
 * derived class. Each Update passes touches to the buttons that this camera sees, until Leave ends
 * the interlude and destroys the object.
 */
#include "game/shell/screens/Cover.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "game/shell/buttons/BaseButton.h"

namespace game {

void Cover::Created()
{
    interlude.emplace();
    view = Object::Create("Camera", &GetObject()).Add<Camera>();
    view->depth = 200;  // in front of the loading screen
    view->clears = false;
    Device::screenChanged.Listen(*this, &Cover::FitView);
}

void Cover::FitView()
{
    // The larger half height keeps both sides of Shown in view: at an aspect of 0.5, 3.6 / 0.5 =
    // 7.2 beats 6.2.
    const float aspect = view->Aspect(), height = std::max(Shown.y / 2, Shown.x / 2 / aspect);
    view->orthographicSize = height;
    Fit(height * aspect, height);
}

void Cover::Update()
{
    ReadTouch();
    if (Input::CoverBackPressed()) GoBack();
}

void Cover::ReadTouch()
{
    const Touch* touch = Input::GetCoverTouch();
    if (!touch) return;
    Collider* under = Collider::At(view->ScreenToWorld(touch->position));
    auto* button = under ? under->GetObject().Get<BaseButton>() : nullptr;
    if (touch->phase == Touch::Phase::Began) {
        pressed = button;
        if (button) button->ButtonDown();
    } else if (touch->phase == Touch::Phase::Ended || touch->phase == Touch::Phase::Cancelled) {
        // Emptied before the call, so one press is released once. ButtonUp gets true only if the
        // touch ended, uncancelled, on the button where it began.
        if (auto* last = std::exchange(pressed, nullptr).Get())
            last->ButtonUp(last == button && touch->phase == Touch::Phase::Ended);
    }
}

void Cover::Leave()
{
    // The interlude ends here at once; the reset in Destroyed then finds nothing left to do.
    interlude.reset();
    GetObject().Destroy();
}

}  // namespace game
