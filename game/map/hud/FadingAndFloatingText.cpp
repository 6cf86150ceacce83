/*
 * Shows a short message on a plate sized to its text, lets it pop up and rise, then fades it and
 * deactivates the object. Showing a new text restarts the animation, whether or not an earlier
 * message is still up.
 */
#include "game/map/hud/FadingAndFloatingText.h"

#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr int TextInFront = 1000;  // of open dialogs
constexpr float PopSeconds = 0.1f, FloatSeconds = 2, ShownSeconds = 2.5f, FadeSeconds = 0.5f;

}  // namespace

const Template FadingAndFloatingText::Prefab("Message", [](Object& object) {
    auto& message = object.Add<FadingAndFloatingText>();
    Screen screen(object, Layer::Dialogs, TextInFront);
    message.Plate = screen.At(0, 0).Picture("ui/toast");
    message.TextItSelf = screen.At(0, 0).Value("", "counter", {7.6f, 1.2f}, 2);
});

void FadingAndFloatingText::Show(const std::string& text)
{
    TextItSelf->text = text;
    Vec2 needed = TextItSelf->PreferredSize();
    // Text 4 wide gets one line and a plate of 5 by 1.2; text 10 wide is limited to the box's 7.6,
    // giving two lines and 8.6 by 1.75.
    int lines = needed.x > TextItSelf->box.x ? 2 : 1;
    Plate->size = {std::min(needed.x, TextItSelf->box.x) + 1, float(lines) * 0.55f + 0.65f};
    // Activating the object starts the animation through Enabled. An active object gets no such
    // call, so it is restarted directly.
    if (GetObject().IsActiveSelf())
        DoAnimation();
    else
        GetObject().SetActive(true);
}

void FadingAndFloatingText::DoAnimation()
{
    GetObject().SetPosition(origin);
    // Scale 0 hides the message while Animate waits for its sprites.
    GetObject().SetLocalScale(0);
    // The old sequence would otherwise deactivate the object in the middle of the new message.
    sequence.Kill();
    animation.Stop();
    animation = StartRoutine(Animate());
}

Routine FadingAndFloatingText::Animate()
{
    co_await Until{[this] { return Sprites::AreReady(GetObject()); }};
    Object& object = GetObject();
    object.SetLocalScale(0.1f);
    // The previous run may have left both faded out.
    TextItSelf->SetAlpha(1);
    Plate->SetAlpha(1);
    Sequence steps(*this);
    // Full size is reached at 0.1 seconds and the rise of 1 unit ends at 2; the fade runs from 2.5
    // to 3.
    steps.Insert(0, Tween::Scale(object, 1, PopSeconds).SetEase(Ease::OutSine))
        .Insert(0, Tween::MoveY(object, origin.y + 1, FloatSeconds))
        .Insert(ShownSeconds, Tween::Fade(*TextItSelf, 0, FadeSeconds))
        .Insert(ShownSeconds, Tween::Fade(*Plate, 0, FadeSeconds));
    steps.OnComplete([self = Ref(this)] { self->GetObject().SetActive(false); });
    sequence = steps;
}

}  // namespace game
