/*
 * Darkens the screen and leads the player with a bubble, a tapping hand and arrows. The dark sheet
 * and the tap area share the back; the rest stands in front, and what is to stay lit goes between.
 * Say switches the tap area, whose active state decides in Continue whether a tap counts. FadeTo
 * drives the sheet and its shades together, and Leave hangs the guide's end on that fade.
 */
#include "game/shell/guide/Guide.h"

#include "engine/drawing/particles/ParticleSystem.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/images/PicturesAtHand.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr float Dark = 160 / 255.f, FadeSeconds = 0.3f;
constexpr Color Night = Color::Rgb(0x0E1238);

// The hand comes down on its place from below, and an arrow swings towards its own.
constexpr float HandAway = -0.45f, HandSeconds = 0.3f, HandRest = 0.3f;
constexpr float ArrowAway = -0.46f, ArrowSeconds = 0.5f;
constexpr float OutSeconds = 0.15f;

void AddRings(Object& parent)
{
    static const Emitter Rings{.Pictures = {"effects/ring"},
                               .Count = 1,
                               .Delay = HandSeconds,
                               .Duration = 2 * HandSeconds + HandRest,
                               .Loops = true,
                               .Size = 1.5f,
                               .Rotation = 0,
                               .SizeOverLife = {0.2f, 0.75f, 1},
                               .AlphaOverLife = {1, 0.8f, 0}};
    AddEmitter(parent, Rings, Layer::Dialogs, Guide::FrontOrder).playsOnCreation = true;
}

}  // namespace

const Template Guide::Prefab("Guide", [](Object& object) {
    auto& guide = object.Add<Guide>();
    object.Add<PicturesAtHand>();
    Screen back(object, Layer::Dialogs, DarkOrder);
    guide.Darkness = back.At(0, 0).Picture("effects/pixel");
    guide.Darkness->masking = Renderer::Masking::Outside;
    guide.Darkness->color = Night.WithAlpha(0);
    guide.TapArea = back.On(guide.Darkness->GetObject()).Area({1, 1}, Call(guide, &Guide::Continue)).GetObject();

    Screen front(object, Layer::Dialogs, FrontOrder);
    guide.Bubble = SpeechBubble::Add(front, Call(guide, &Guide::Continue));

    Screen hand = front.At(0, 0).Group({}, "Hand");
    guide.Hand = hand.GetObject();
    AddRings(hand.GetObject());
    hand.At(0, 0).Picture("ui/hand").GetObject().SetName("Finger");
});

void Guide::Created()
{
    Hand->SetActive(false);
    TapArea->SetActive(false);
    Cover();
    CameraHelper::ViewChanged.Listen(*this, &Guide::FollowView);
}

void Guide::FollowView()
{
    Cover();
    Bubble->StandAnew(PlacesKeptFree());
}

std::vector<Rect> Guide::PlacesKeptFree() const
{
    std::vector<Rect> places;
    for (const auto& place : keptFree)
        places.push_back(place());
    return places;
}

// Makes the sheet 1.2 times the view, so a view 10 wide has 1 to spare on either side. The
// collider has a size of its own and must follow.
void Guide::Cover()
{
    Darkness->GetObject().SetPosition(CameraHelper::Center);
    // Shaking moves it too.
    Darkness->size = Vec2{CameraHelper::Width, CameraHelper::Height} * 1.2f;
    TapArea->Get<Collider>()->size = Darkness->size;
}

void Guide::Darken()
{
    Cover();
    FadeTo(Dark);
}

// Takes the sheet's present colour, so that a shade added during a fade matches and goes on with
// it.
void Guide::AddShade(SpriteRenderer& shade)
{
    shade.SetOrder(Layer::Dialogs, DarkOrder);
    shade.color = Darkness->color;
    shades.push_back(shade);
}

void Guide::AddOnlooker(SortingGroup& group)
{
    onlooker = group;
    group.SetEnabled(true);
}

void Guide::Destroyed()
{
    if (onlooker) onlooker->SetEnabled(false);
}

// Starts from the present alpha, so that a fade cut short does not jump, and kills the old one,
// which would set the same alphas.
Tween Guide::FadeTo(float alpha)
{
    fade.Kill();
    return fade = Tween::Number(
               Darkness->Alpha(), alpha, FadeSeconds,
               [self = Ref(this)](float value) {
                   self->Darkness->SetAlpha(value);
                   for (Ref<SpriteRenderer>& shade : self->shades)
                       if (shade) shade->SetAlpha(value);
               },
               this);
}

Tween Guide::Say(const std::string& text, float y, bool withButton)
{
    TapArea->SetActive(withButton);
    return Bubble->Say(text, y, withButton, PlacesKeptFree());
}

// Button and tap area both end here. Clear turns the area off, so a tap on the shrinking bubble
// does nothing.
void Guide::Continue()
{
    if (TapArea->IsActive() && OnContinue) OnContinue();
}

void Guide::TapAt(Vec3 place)
{
    // Clear's shrinking would otherwise go on and hide the hand at its end.
    Tween::KillAll(*Hand);
    Hand->SetPosition(place);
    Hand->SetActive(true);
    Hand->SetLocalScale(0.1f);
    Tween::Scale(*Hand, 1, 0.4f);

    Object& finger = *Hand->FindChild("Finger");
    finger.SetLocalPosition({0, HandAway});
    Sequence tap(finger);
    tap.Append(Tween::LocalMoveY(finger, 0, HandSeconds).SetEase(Ease::InOutSine));
    tap.Append(Tween::LocalMoveY(finger, HandAway, HandSeconds).SetEase(Ease::InOutSine));
    tap.AppendInterval(HandRest);
    tap.SetLoops(-1);
}

Object& Guide::PointAt(Vec3 place, float degrees)
{
    Object& holder = Object::Create("Arrow", &GetObject());
    holder.SetPosition(place);
    // The holder turns and the picture moves within it, so the swing follows the arrow's direction
    // at whatever angle.
    holder.SetLocalRotation(degrees);
    Object& arrow = Object::Create("Picture", &holder);
    arrow.Add<SpriteRenderer>(Sprites::Get("ui/pointer"), Layer::Dialogs, FrontOrder - 1);
    arrow.SetLocalPosition({0, ArrowAway});
    Tween::LocalMoveY(arrow, 0, ArrowSeconds).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
    arrows.push_back(holder);
    return holder;
}

void Guide::Clear()
{
    TapArea->SetActive(false);
    Bubble->Leave();
    Tween::KillAll(*Hand);
    Tween::Scale(*Hand, 0, OutSeconds).OnComplete([hand = Hand] { hand->SetActive(false); });
    for (Ref<Object>& arrow : std::exchange(arrows, {}))
        if (arrow) Tween::Scale(*arrow, 0, OutSeconds).OnComplete([arrow] { arrow->Destroy(); });
    keptFree.clear();
}

void Guide::Brighten()
{
    Clear();
    FadeTo(0);
}

// The fade that Brighten starts takes 0.3 seconds and the rest shrinks in 0.15, so nothing is cut
// off when the guide goes.
void Guide::Leave()
{
    Brighten();
    fade.OnComplete([self = Ref(this)] { self->GetObject().Destroy(); });
}

}  // namespace game
