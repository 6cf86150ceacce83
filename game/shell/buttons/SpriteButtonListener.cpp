/*
 * Turns the first touch and the back key into calls on buttons and dialogs, once a frame in
 * LateUpdate. TouchStart picks the button and remembers it in clickedObject, movement and
 * InvalidateTouch can spoil the press, and Release ends it with the one ButtonUp that may count as
 * a click. The last valid click is kept as well, so that a quick second tap doesn't hit something
 * that has just appeared in the same place. The back key goes its own way, through
 * BackButtonClicked.
 */
#include "game/shell/buttons/SpriteButtonListener.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/input/Collider.h"
#include "engine/input/Input.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/GameLinks.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

// A button whose collider is absent or not running can't be touched, even if CanBeClicked is set.
bool CanBeTouched(const BaseButton& button)
{
    const auto* area = button.GetObject().Get<Collider>();
    return button.CanBeClicked && area && area->IsRunning() && Weighty::IsAwake(button);
}

/// The back key closes a dialog that can be seen when its close button would, if it has one.
bool CanBeClosed(const Dialog& dialog)
{
    return dialog.GetObject().IsActive() && dialog.CanHandleBackButton() &&
           std::ranges::all_of(dialog.GetObject().GetAll<EventBasedSpriteButton>(),
                               [](auto* button) { return !button->IsCloseButton || CanBeTouched(*button); });
}

}  // namespace

void SpriteButtonListener::LateUpdate()
{
    const Touch* touch = Input::GetTouch();
    // Comes before the check for ScreenLockedByNative, so a button that was pressed when the touch
    // vanished is let go even while the screen is locked.
    if (!touch && clickedObject) Release(false);  // somebody has taken the touch away
    if (ScreenLockedByNative) return;
    // Blocked clicks stop the back key as well, unless there is an active dialog for it to close.
    if (Input::BackPressed() && (!clickBlocks || DialogManager::Instance().GetActiveDialog()))
        return BackButtonClicked();
    if (!touch) return;
    switch (touch->phase) {
        case Touch::Phase::Began:
            return TouchStart(touch->position);
        case Touch::Phase::Moved:
            // The button springs back, but clickedObject stays: a finger that slides off, returns
            // and is lifted above the button still clicks.
            if (clickedObject && ObjectAt(touch->position) != clickedObject.Get())
                clickedObject->Get<BaseButton>()->ButtonUp(false);
            return;
        case Touch::Phase::Ended: {
            // Stored for every lifted finger, hit or not, and before Release, so that the button's
            // action already finds the new place.
            LastTouchUpPosition = GetObject().Get<Camera>()->ScreenToWorld(touch->position);
            bool above = clickedObject && ObjectAt(touch->position) == clickedObject.Get() &&
                         DialogManager::Instance().IsInFront(*clickedObject);  // none has opened under the finger
            return Release(above && !touchInvalidated);
        }
        case Touch::Phase::Cancelled:
            return Release(false);
        case Touch::Phase::Stationary:
            return;
    }
}

Object* SpriteButtonListener::ObjectAt(Vec2 pixels) const
{
    Collider* collider = Collider::At(GetObject().Get<Camera>()->ScreenToWorld(pixels));
    return collider ? &collider->GetObject() : nullptr;
}

bool SpriteButtonListener::IsSecondTap(Vec2 pixels) const
{
    constexpr double Pause = 0.35;
    constexpr float Near = 1;
    // A negative time means that nothing has been clicked yet. After a click at 10.0 s, a touch at
    // 10.3 s less than one unit from the last lift is a second tap; at 10.4 s it is not.
    if (lastClickTime < 0 || Clock::RealTime() > lastClickTime + Pause) return false;
    return Vec2(GetObject().Get<Camera>()->ScreenToWorld(pixels) - LastTouchUpPosition).Length() < Near;
}

void SpriteButtonListener::TouchStart(Vec2 pixels)
{
    touchInvalidated = false;
    clickedObject = nullptr;
    Object* object = ObjectAt(pixels);
    if (!object) return;
    // Tapping the same button quickly is allowed; only another object under the second tap is
    // ignored.
    if (object != lastClicked.Get() && IsSecondTap(pixels)) return;
    // Exactly one of the two tags answers at a time: with something above the screen the dialog
    // tag, otherwise the screen's own. A button with the wrong tag gets no ButtonDown.
    bool aboveScreen =
        clickBlocks || DialogManager::Instance().AreThereActiveDialogs() || GameLinks::IsTutorialActive();
    if (object->Tag() != (aboveScreen ? SpriteButtonDialogTag : SpriteButtonTag)) return;
    if (!DialogManager::Instance().IsInFront(*object)) return;  // a lesson has lit it up, and it has opened a dialog
    // CanBeClicked isn't asked here, so a disabled button still gets ButtonDown and has to check
    // for itself. A sleeping Weighty button gets neither down nor up.
    if (auto* button = object->Get<BaseButton>(); button && Weighty::IsAwake(*button)) {
        clickedObject = object;
        button->ButtonDown();
    }
}

void SpriteButtonListener::Release(bool isValidClick)
{
    // Cleared before ButtonUp runs the action, which may open dialogs or call InvalidateTouch; by
    // then no press is under way and the flag stays false for the next touch.
    Object* object = std::exchange(clickedObject, nullptr).Get();
    touchInvalidated = false;
    if (object && isValidClick) {
        lastClicked = object;
        lastClickTime = Clock::RealTime();
    }
    if (object) object->Get<BaseButton>()->ButtonUp(isValidClick);
}

void SpriteButtonListener::InvalidateTouch()
{
    // The press goes on until the finger is lifted; Release then passes false, so the button
    // regains its scale without acting.
    if (clickedObject) touchInvalidated = true;
}

void SpriteButtonListener::PressOnEnter(TextInput& field, BaseButton& button)
{
    field.onSubmitted = [button = Ref(button)](const std::string&) {
        // There is no ButtonDown before it, so the button neither shrinks nor runs
        // PerformActionOnDown.
        if (CanBeTouched(*button) && DialogManager::Instance().IsInFront(button->GetObject())) button->ButtonUp(true);
    };
}

void SpriteButtonListener::BackButtonClicked()
{
    try {
        auto* loading = LoadingScreenDisplayer::InstanceOrNull();
        if (MorvexSceneManager::IsInLoading() || (loading && loading->IsLoadingBeingDiplayed()) ||
            GameLinks::IsTutorialActive() || GameLinks::AreGoalsCompleted())
            return;
        DialogManager& dialogs = DialogManager::Instance();
        // An active dialog uses up the key even if it can't be closed now, so nothing behind it
        // reacts.
        if (Dialog* open = dialogs.GetActiveDialog()) {
            if (CanBeClosed(*open)) open->Close();
            return;
        }
        if (dialogs.AreThereActiveDialogs() || GameLinks::IsLevelOver()) return;
        // The level has the first say; the quit dialog comes only when GoBackInLevel returns
        // false.
        if (GameLinks::GoBackInLevel()) return;
        dialogs.ShowDialog(DialogLibrary::QuitDialog);
    } catch (const std::exception& error) {
        LogManager::Error(LogTags::SpriteButtonListener, "BackButtonClicked Error:{0}", error);
    }
}

}  // namespace game
