/*
 * Gives dialogs a short bounce on the way in and an immediate way out. Colliders are collected at
 * creation and stay off until the bounce is over, so touches can't reach a dialog that is still
 * arriving. The way out returns an empty tween, which lets `DialogManager` go on without waiting.
 * The scale must be set before the way in, which takes the current one as its rest scale.
 */
#include "game/shell/dialogs/SimpleDialog.h"

#include <cmath>
#include <numbers>

#include "engine/core/Clock.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

void SimpleDialog::DialogCreated()
{
    FrameCreated = Clock::Frame();
    for (Collider* collider : GetObject().GetAll<Collider>())
        colliders.push_back(collider);
    DisableColliders();
    PutInTheMiddle();
}

void SimpleDialog::PutInTheMiddle()
{
    GetObject().SetPosition({0, (CameraHelper::IsIpad ? IPadOffsetY : OffsetY) + RoomBelow() / 2, -2});
}

void SimpleDialog::PlayDialogInAnimation()
{
    // Again, because the view or the room below may have changed while the dialog was hidden.
    PutInTheMiddle();
    Object& object = GetObject();
    float scale = restScale = object.LocalScale().x;
    Sequence steps(*this);
    // The three steps last 0.18 * `t` together, the same time that `LetIn` gets for the parts.
    steps.Append(Tween::Scale(object, scale + 0.02f, t * 0.08f))
        .Append(Tween::Scale(object, scale - 0.01f, t * 0.06f))
        .Append(Tween::Scale(object, scale, t * 0.04f))
        .Call([self = Ref(this)] {
            self->EnableColliders();
            // The colliders come on after each way in, but `PlayedIn` runs after the first one
            // alone.
            if (!std::exchange(self->hasPlayedIn, true)) self->PlayedIn();
        });
    inAnimation = steps;
    if (auto* frame = object.Get<DialogFrame>()) frame->LetIn(t * 0.18f);
}

Tween SimpleDialog::PlayDialogOutAnimation()
{
    PlayDialogOutFast();
    return {};
}

void SimpleDialog::PlayDialogOutFast()
{
    if (inAnimation.IsActive()) {
        inAnimation.Kill();
        // The stopped bounce may have left the scale slightly off, and the next way in would take
        // that for the rest scale.
        GetObject().SetLocalScale(restScale);
    }
    DisableColliders();
    ActivateDialog(false);
}

void SimpleDialog::SetRestScale(float scale)
{
    inAnimation.Kill(true);  // it leads to the former one
    Dialog::SetRestScale(scale);
}

void SimpleDialog::SetDialogBounds()
{
    if (!TouchBounds) return;
    Vec3 place = GetObject().Position(), scale = GetObject().LocalScale();
    Vec2 size = TouchBounds->Size;
    DialogBounds = Rect::Around(Vec2(place) + TouchBounds->Offset, {size.x * scale.x, size.y * scale.y});
}

void SimpleDialog::ActivateDialog(bool on)
{
    GetObject().SetActive(on);
}

void SimpleDialog::SwitchColliders(bool on)
{
    for (auto& collider : colliders)
        if (collider) collider->SetEnabled(on);
}

float SimpleDialog::EaseOutElastic(float x)
{
    constexpr float Third = 2 * std::numbers::pi_v<float> / 3;
    if (std::abs(x) < 1e-6f) return 0;
    if (std::abs(x - 1) < 1e-6f) return 1;
    // Swings round 1 while it dies down: 1 at x = 0.075, about 1.35 at x = 0.15. At x = 1 it would
    // still be about 1.0005, hence the exact end above.
    return std::pow(2.f, -10 * x) * std::sin((10 * x - 0.75f) * Third) + 1;
}

void DefaultDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    if (!OnDialogClosedAction) return;
    // `ShowOldDialog` still has to destroy this dialog and bring back the next one, so a failing
    // action must not break it off.
    try {
        OnDialogClosedAction();
    } catch (const std::exception& error) {
        LogManager::Error(LogTags::DialogManager, "Error in closing default dialog: {0}", error);
    }
}

void OnCloseCallbackDialog::OnDialogClosed()
{
    if (onDialogClosed) onDialogClosed();
    SimpleDialog::OnDialogClosed();
}

void ResultDialog::PlayDialogInAnimation()
{
    if (MainDialog) MainDialog->SetActive(false);
    SimpleDialog::PlayDialogInAnimation();
}

}  // namespace game
