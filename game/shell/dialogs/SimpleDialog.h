#pragma once
#include <functional>
#include <vector>

#include "engine/input/Collider.h"
#include "engine/scene/Template.h"
#include "game/shell/dialogs/Dialog.h"

namespace game {

/// Pops in, and is gone at once when it closes.
class SimpleDialog : public Dialog {
public:
    /// Duration factor of the way in.
    float t = 1.5f;

    /// The first way in is over; the dialog can be used. Not called again when it comes back from under another one.
    virtual void PlayedIn() {}

    void PlayDialogInAnimation() override;
    Tween PlayDialogOutAnimation() override;
    void PlayDialogOutFast() override;
    void SetRestScale(float scale) override;
    void DialogCreated() override;
    void SetDialogBounds() override;
    Rect GetDialogBounds() const override { return DialogBounds; }

    void EnableColliders() { SwitchColliders(true); }
    void DisableColliders() { SwitchColliders(false); }
    void ActivateDialog(bool on);
    void PutInTheMiddle();
    /// A springy curve for dialogs' own tweens: `tween.SetEase(&SimpleDialog::EaseOutElastic)`.
    static float EaseOutElastic(float fraction);

private:
    void SwitchColliders(bool on);

    Tween inAnimation;
    bool hasPlayedIn = false;
    float restScale = 1;
    std::vector<Ref<Collider>> colliders;
};

/// Runs an action after it has closed.
class DefaultDialog : public SimpleDialog {
public:
    std::function<void()> OnDialogClosedAction;
    void OnDialogClosed() override;
};

/// Only its own buttons close it.
class CloseBlockedDialog : public DefaultDialog {
public:
    bool CanHandleBackButton() const override { return false; }
    bool CanCloseOnBlackPanelTouch() const override { return false; }
};

/// Runs a callback when it has closed, before anything else follows from that.
class OnCloseCallbackDialog : public SimpleDialog {
public:
    void SetOnDialogClosedCallback(std::function<void()> callback) { onDialogClosed = std::move(callback); }
    void OnDialogClosed() override;

private:
    std::function<void()> onDialogClosed;
};

/// Takes the place of another part of the same dialog.
class ResultDialog : public SimpleDialog {
public:
    Ref<Object> MainDialog;
    void PlayDialogInAnimation() override;
};

class FullscreenDialog : public SimpleDialog {
public:
    bool CanHandleBackButton() const override { return false; }
    bool CanCloseOnBlackPanelTouch() const override { return false; }
    bool CanBlockFocusAnimations() const override { return true; }
};

}  // namespace game
