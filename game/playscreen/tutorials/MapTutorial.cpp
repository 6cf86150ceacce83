/*
 * Lays a dark sheet over the view, with a speech bubble and an arrow in front, and takes them away
 * again when the player taps. The prefab wires the sheet's button and the bubble to the same
 * handler, which leads to Remove. Init has to come first: it keeps the words that ShowDialog says
 * and sets the place from which the bubble's height is read. Whoever waits on Ended is released
 * when the removal begins, not when the fading is over.
 */
#include "game/playscreen/tutorials/MapTutorial.h"

#include "engine/input/Collider.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/images/PicturesAtHand.h"
#include "game/shell/screens/Screen.h"
#include "game/shell/screens/Veil.h"

namespace game {

namespace {

constexpr float Dark = 0.8f, DesignWidth = 10.24f;

}  // namespace

const Template MapTutorial::Prefab("MapTutorial", [](Object& object) {
    auto& tutorial = object.Add<MapTutorial>();
    object.Add<PicturesAtHand>();
    // The sheet lies at 1500 - 100 = 1400 and the content at 1600, so what is put at `InFront`
    // shows above the dark but behind the bubble and the arrow.
    Screen screen(object, Layer::UI, InFront - 100);
    Object& background = screen.At(0, 0).Group({}, "Background").GetObject();
    auto& dark = screen.On(background).At(0, 0).Picture("effects/pixel", {1, 1});
    tutorial.BlackBackground = dark;
    dark.GetObject().SetTag(SpriteButtonListener::SpriteButtonDialogTag);
    dark.GetObject().Add<Collider>(Vec2{1, 1});
    auto& button = dark.GetObject().Add<EventBasedButton>();
    button.OnClick = Call(tutorial, &MapTutorial::OnClick);
    tutorial.BackgroundButton = button;

    Screen content = Screen(object, Layer::UI, InFront + 100).At(0, 0).Group({}, "Content");
    tutorial.Content = content.GetObject();
    tutorial.Bubble = SpeechBubble::Add(content, Call(tutorial, &MapTutorial::OnClick));
    Screen arrow = content.At(0, 0).Group({}, "Arrow");
    tutorial.ArrowContainer = arrow.GetObject();
    tutorial.UpArrow = arrow.At(0, 0).Picture("ui/pointer").GetObject();
});

void MapTutorial::Init(const std::string& message, Vec3 position)
{
    LogManager::Debug(LogTags::MapTutorial, "Showing Map Tutorial with message: {0}", message);
    Place(position);
    BlackBackground->color = Veil.WithAlpha(0);
    words = message;
    UpArrow->SetActive(false);
}

Routine MapTutorial::UntilReady(Ref<MapTutorial> tutorial)
{
    co_await Seconds{0.5};
    // A tutorial destroyed in the meantime ends the wait too, so the caller must check its
    // reference again afterwards.
    co_await Until{[tutorial] { return !tutorial || Sprites::AreReady(tutorial->GetObject()); }};
}

void MapTutorial::Place(Vec3 position)
{
    // A view 10.24 wide gives scale 1. One of 5.12 gives 0.5, so the content keeps its share of
    // the width.
    Content->SetLocalScale(CameraHelper::Width / DesignWidth);
    Content->SetPosition(position);
    BlackBackground->GetObject().SetLocalScale({CameraHelper::Width, CameraHelper::Height, 1});
}

void MapTutorial::EnableBackgroundButton(bool on)
{
    BackgroundButton->CanBeClicked = on;
}

void MapTutorial::FadeInBackground()
{
    if (!removed) Tween::Fade(*BlackBackground, Dark, 0.3f);
}

void MapTutorial::ShowArrow(Vec3 position, float degrees, float swing)
{
    if (removed) return;
    // The container takes the place and the turn, while the picture inside moves along its own y.
    // So the arrow swings along the line it points in, whatever the angle.
    ArrowContainer->SetRotation(degrees);
    ArrowContainer->SetPosition(position);
    UpArrow->SetActive(true);
    UpArrow->SetLocalPosition({});
    // The swing loops without end, so an earlier one has to stop before another moves the same y.
    swinging.Kill();
    swinging = Tween::LocalMoveY(*UpArrow, swing, 0.5f).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
}

void MapTutorial::ShowDialog(bool withContinueButton)
{
    Bubble->Say(words, Content->Position().y, withContinueButton);
}

void MapTutorial::HideTutorial()
{
    if (!removed) GetObject().SetActive(false);
}

void MapTutorial::Remove(bool atOnce, float duration)
{
    // Only the first call gets past this. A second tap during the fade would otherwise start it
    // all again.
    if (std::exchange(removed, true)) return;
    ended->Finish();
    // After HideTutorial there is nothing to be seen fading, so the object goes at once.
    if (atOnce || !GetObject().IsActive()) {
        GetObject().Destroy();
        return;
    }
    for (auto* renderer : GetObject().GetAll<Renderer>())
        Tween::Fade(*renderer, 0, duration);
    Tween::Scale(*Content, 0, duration).SetEase(Ease::InBack);
    Tween::After(duration, [self = Ref(this)] { self->GetObject().Destroy(); }, this);
}

void MapTutorial::OnClick()
{
    Remove(false);
}

}  // namespace game
