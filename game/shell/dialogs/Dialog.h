#pragma once
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"
#include "game/shell/buttons/TouchBounds.h"

namespace game {

/// A window that `DialogManager` shows above the scene. Most are `SimpleDialog`s. What it has begun goes on while
/// another one hides it.
class Dialog : public Component {
public:
    Dialog() { goesOnUnseen = true; }

    /// World height of its middle, on tablets and on phones.
    float IPadOffsetY = 0, OffsetY = 0;
    /// The size in world units that must fit the screen; a larger dialog is scaled down to it.
    float IPadReferenceWidth = 10, ReferenceWidth = 8, ReferenceHeight = 11;
    /// World units at the lower edge of the view that belong to something else.
    virtual float RoomBelow() const { return 0; }
    Ref<class TouchBounds> TouchBounds;
    /// The world area that counts as inside the dialog.
    Rect DialogBounds;
    /// The map goes on with its animations when this dialog has closed.
    bool ShoudlPlayMapAnimationsOnClose = false;
    /// Frame number.
    int FrameCreated = 0;

    /// After it has gone, before its object is destroyed.
    virtual void OnDialogClosed();
    virtual void Close();
    /// As soon as no other one hides it.
    Routine CloseInTurn();
    virtual bool CanBlockFocusAnimations() const { return false; }
    /// It has just become visible, whole: what moves or sounds in it begins here. Again when it comes back from under
    /// another one.
    virtual void PlayDialogInAnimation() = 0;
    /// The way out; an empty tween when it is out already.
    virtual Tween PlayDialogOutAnimation() = 0;
    virtual void PlayDialogOutFast() = 0;
    /// How large it is once it has come in: the window or the dialog has changed its size.
    virtual void SetRestScale(float scale);
    /// Before anything else happens to it.
    virtual void DialogCreated() = 0;
    virtual void SetDialogBounds() = 0;
    virtual Rect GetDialogBounds() const = 0;
    virtual void HideSelf();
    virtual void ShowSelf();
    virtual bool CanHandleBackButton() const { return true; }
    virtual bool CanCloseOnBlackPanelTouch() const { return true; }
    virtual bool ShouldBeClosedOnSceneChange() const { return true; }

    /// Done when it has gone for good, so that routines can wait for it.
    CompletionRef Ended() const { return ended; }
    void Destroyed() override { ended->Finish(); }

private:
    CompletionRef ended = MakeCompletion();
};

/// Base of what stands beside a dialog and belongs to it without being below its object.
struct BesideDialog {
    virtual ~BesideDialog() = default;
    Ref<Dialog> dialog;
};

}  // namespace game
