/*
 * Turns the position of a knob on a track into the clock's time scale. Update follows the touch
 * through three states, and DragTo moves the knob and derives the speed from where it ends up. The
 * two buttons bypass this through Show, which sets speed, text and knob directly. Positions are
 * compared in world units, while the threshold for a drag is in screen pixels.
 */
#include "game/playscreen/panel/TimeScaleScroller.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr float DragThreshold = 10;  // screen pixels
constexpr float FastSpeed = 5;
constexpr float TrackWidth = 6;

}  // namespace

const Template TimeScaleScroller::Prefab("TimeScaler", [](Object& object) {
    auto& scroller = object.Add<TimeScaleScroller>();
    Screen screen(object, Layer::UI, 400);
    auto& track = screen.At(0, 0).Picture("ui/bar", {TrackWidth, 0.56f});
    scroller.ScrollArea = track.GetObject().Add<Collider>(Vec2{TrackWidth, 0.56f});
    auto& knob = screen.At(TrackWidth / 2, 0).Picture("ui/toggle_knob");
    scroller.HitArea = knob.GetObject().Add<Collider>(Vec2{1, 1});
    scroller.Content = knob.GetObject();
    scroller.ValueText = screen.At(0, 0.7f).Value("1", "number", {2, 0.5f});
    screen.At(-3.9f, 0).PictureButton("ui/round_blue", Call(scroller, &TimeScaleScroller::ResetTime), {0.9f, 0.96f});
    screen.At(3.9f, 0).PictureButton("ui/round_green", Call(scroller, &TimeScaleScroller::FastForward), {0.9f, 0.96f});
    screen.At(3.9f, 1).PictureButton("ui/check_box", Call(scroller, &TimeScaleScroller::AdminClickModeSwitch));
    scroller.AdminModeClickCheck = screen.At(3.9f, 1).Picture("ui/check", {0.7f, 0.7f}).GetObject();
});

void TimeScaleScroller::FirstFrame()
{
    Content->SetPosition({Right(), Content->Position().y});
    ValueText->text = "1";
    // The switch inverts the flag, so setting it to true first leaves the mode off and hides the
    // check mark to match.
    AdminClickMode = true;
    AdminClickModeSwitch();
}

void TimeScaleScroller::AdminClickModeSwitch()
{
    AdminClickMode = !AdminClickMode;
    AdminModeClickCheck->SetActive(AdminClickMode);
}

float TimeScaleScroller::Left() const
{
    return ScrollArea->GetObject().WorldPoint({-ScrollArea->size.x / 2, 0}).x;
}

float TimeScaleScroller::Right() const
{
    return ScrollArea->GetObject().WorldPoint({ScrollArea->size.x / 2, 0}).x;
}

void TimeScaleScroller::Update()
{
    const Touch* touch = Input::GetTouch();
    Camera* camera = CameraHelper::CurrentCamera.Get();
    if (!touch || !camera) return;
    Vec3 place = camera->ScreenToWorld(touch->position);
    if (touch->phase == Touch::Phase::Began) {
        // Only a touch that begins on the knob can become a drag; one that slides onto it later
        // stays None.
        drag = HitArea->Contains(place) ? Drag::Touched : Drag::None;
        touchStart = touch->position;
        dragPosition = place.x;
    } else if (touch->phase == Touch::Phase::Ended || touch->phase == Touch::Phase::Cancelled) {
        // A touch has to travel more than 10 pixels first, so a shaky tap leaves the speed alone.
        // dragPosition still holds the starting point then, and the first step makes up the whole
        // distance.
        drag = Drag::None;
    } else if (drag == Drag::Touched && (touch->position - touchStart).Length() > DragThreshold) {
        drag = Drag::Dragging;
    }
    if (drag == Drag::Dragging) DragTo(place.x);
}

void TimeScaleScroller::DragTo(float x)
{
    float delta = x - std::exchange(dragPosition, x);
    // The knob waits at the end of the track until the finger is back.
    if ((delta > 0 && x < Left()) || (delta < 0 && x > Right())) return;
    float knob = std::clamp(Content->Position().x + delta, Left(), Right());
    Content->SetPosition({knob, Content->Position().y});
    // Maps the track linearly: the left end gives MinVal, the right end MaxVal.
    float value = MinVal + (knob - Left()) / (Right() - Left()) * (MaxVal - MinVal);
    int thousandths = int(value * 1000);
    // Adding 1000 and cutting the first digit keeps the leading zeros: for 0.0425, thousandths is
    // 42, 1042 becomes "042" and the text reads "0.042".
    std::string digits = std::to_string(1000 + thousandths % 1000).substr(1);
    Clock::SetTimeScale(float(thousandths) / 1000);
    ValueText->text = std::to_string(thousandths / 1000) + "." + digits;
}

void TimeScaleScroller::Show(float value, const std::string& text)
{
    Clock::SetTimeScale(value);
    ValueText->text = text;
    // The knob goes to the right end for speed 5 too, though the track ends at MaxVal. The next
    // drag that moves it brings the speed back into the track's range.
    Content->SetPosition({Right(), Content->Position().y});
}

void TimeScaleScroller::FastForward()
{
    Show(FastSpeed, "5");
}

void TimeScaleScroller::ResetTime()
{
    Show(1, "1");
    dragPosition = 0;
}

}  // namespace game
