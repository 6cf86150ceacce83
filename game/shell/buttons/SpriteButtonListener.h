#pragma once
#include <string>

#include "engine/drawing/Camera.h"
#include "engine/input/TextInput.h"
#include "engine/scene/Object.h"
#include "game/core/Hold.h"
#include "game/core/SceneSingleton.h"

namespace game {

class BaseButton;

/// Reads the first touch and the back key, and drives the interface's buttons. Sits on the scene's camera.
class SpriteButtonListener : public SceneSingleton<SpriteButtonListener> {
public:
    /// The tags of buttons: those of the screen, and those that answer while a dialog or a tutorial is up.
    static inline const std::string SpriteButtonTag = "SpriteButton", SpriteButtonDialogTag = "DialogSpriteButton";
    static constexpr int LateOrder = -100;

    /// As long as somebody holds it, the screen's buttons and the back key do nothing. What stands above the screen,
    /// dialogs and tutorials, still answers.
    Hold BlockClicks() { return clickBlocks.Take(); }
    bool AreClicksBlocked() const { return bool(clickBlocks); }
    /// The device shows something of its own above the game.
    bool ScreenLockedByNative = false;
    /// World place.
    Vec3 LastTouchUpPosition;

    /// A touch that begins there is the second one of a double tap, whose first has hit a button. What has come up in
    /// place of that button meanwhile isn't meant.
    bool IsSecondTap(Vec2 pixels) const;

    /// The press that is under way will not fire: somebody else has taken the touch over.
    void InvalidateTouch();
    static void BackButtonClicked();
    /// Enter in that field does what a tap on the button would.
    static void PressOnEnter(TextInput& field, BaseButton& button);

    void LateUpdate() override;

private:
    void TouchStart(Vec2 pixels);
    void Release(bool isValidClick);
    Object* ObjectAt(Vec2 pixels) const;

    Ref<Object> clickedObject, lastClicked;
    /// Of the last click, by the real time since the program's start.
    double lastClickTime = -1;
    bool touchInvalidated = false;
    HoldCount clickBlocks;
};

}  // namespace game
