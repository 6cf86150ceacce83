/*
 * Makes a bubble with one button pop up next to a list row and closes it at the next touch
 * elsewhere. Update watches the start of each touch, notes whether the bubble was open and hides
 * it if the touch missed the button. The row's own tap arrives later through Toggle, which relies
 * on that note.
 */
#include "game/social/members/KickButton.h"

#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/lists/VerticalScrollController.h"

namespace game {

namespace {

constexpr int InFront = 700;  // of all rows
/// Of the bubble's middle from the row's.
constexpr float Distance = 1.25f;
constexpr Vec2 Bubble{3.5f, 1.65f};

}  // namespace

KickButton& KickButton::AddTo(Object& row, Layer layer, const std::string& term, const std::string& style,
                              std::function<void()> onClick)
{
    auto& kick = row.Add<KickButton>();
    Screen popUp = Screen(row, layer, InFront).At(0, 0).Group(Bubble, "KickButton");
    kick.popUp = popUp.GetObject();
    popUp.At(0, 0).Picture("ui/tooltip", Bubble);
    // The upper tip is for a bubble below the row, so it is stored as `Down`; the lower one is
    // flipped and stored as `Up`.
    for (float side : {1.f, -1.f}) {
        auto& tip = popUp.At(0, side * (Bubble.y / 2 - 0.06f)).Picture("ui/tooltip_tip");
        tip.flipY = side < 0;
        (side > 0 ? kick.Down : kick.Up) = tip.GetObject();
    }
    auto& button = popUp.At(0, 0.05f).Button(term, style, [kick = Ref(kick), onClick = std::move(onClick)] {
        // Closed first, so the bubble is gone before the action opens a dialog or changes the
        // list.
        kick->Hide();
        onClick();
    });
    kick.button = button.GetObject();
    return kick;
}

void KickButton::ToggleAt(float height)
{
    // A tap on the row of an open bubble has already hidden it in Update. Without this check the
    // same tap would open it again, and the row could never close it.
    if (!wasActive) Show(IsLow(height), height);
}

void KickButton::ToggleAtTouch()
{
    ToggleAt(GetObject().LocalPoint(SpriteButtonListener::Instance().LastTouchUpPosition).y);
}

/// In its list: below the middle of what is seen of it.
bool KickButton::IsLow(float height) const
{
    const auto* list = GetObject().GetInParents<VerticalScrollController>();
    const float place = GetObject().Position().y + height;
    // A row outside a list counts as high, so its bubble opens below.
    return list && list->GetObject().LocalPoint({0, place}).y < 0;
}

void KickButton::Show(bool up, float height)
{
    popUp->SetActive(true);
    // For height 0 and `up`, the bubble's middle is at 1.25 and its lower edge at 1.25 - 0.825 =
    // 0.425 above the row's middle.
    popUp->SetLocalPosition({0, height + (up ? Distance : -Distance)});
    Up->SetActive(up);
    Down->SetActive(!up);
    popUp->SetLocalScale(0);
    // A tween still running from an earlier opening would go on changing the scale too.
    pop.Kill();
    pop = Tween::Scale(*popUp, 1, 0.3f).SetEase(Ease::OutBack);
}

void KickButton::Hide()
{
    pop.Kill();
    // AddTo sets `popUp` only after adding the component, whose Created also comes here.
    if (popUp) popUp->SetActive(false);
}

bool KickButton::IsActive() const
{
    return popUp->IsActiveSelf();
}

void KickButton::Update()
{
    const Touch* touch = Input::GetTouch();
    if (!touch || touch->phase != Touch::Phase::Began) return;
    wasActive = IsActive();
    if (!wasActive) return;
    const Collider* touched = Collider::At(CameraHelper::CurrentCamera->ScreenToWorld(touch->position));
    // A touch on the button must leave the bubble open, or the button would be gone before its
    // click.
    if (!touched || &touched->GetObject() != button.Get()) Hide();
}

}  // namespace game
