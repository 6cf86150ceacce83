#pragma once
#include <functional>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Something that answers a touch on its collider. `SpriteButtonListener` finds it by the collider's tag.
class BaseButton : public Component {
public:
    bool CanBeClicked = true;
    /// What it does, for those that are given it.
    std::function<void()> OnClick;

    virtual void ButtonDown() {}
    /// `isValidClick`: the finger was lifted above the button.
    virtual void ButtonUp(bool isValidClick)
    {
        if (CanBeClicked && isValidClick) PerformAction();
    }
    virtual void PerformAction() = 0;
};

/// Gives way under the finger, and turns grey when it is disabled.
class SpriteButton : public BaseButton {
public:
    void ButtonDown() override;
    void ButtonUp(bool isValidClick) override;
    virtual void PerformActionOnDown() {}

    void DisableButton(bool changeColor = true);
    void EnableButton();

private:
    void Tint(Color color);
};

/// The usual button: clicks, and does what it was given.
class EventBasedSpriteButton : public SpriteButton {
public:
    /// Sounds like closing something.
    bool IsCloseButton = false;
    void PerformAction() override;
};

/// A button on a list that must not scroll when it is touched.
class NotScrollableSpriteButton : public SpriteButton {
public:
    void ButtonDown() override;
    void ButtonUp(bool isValidClick) override;
    void PerformAction() override;
};

/// An invisible area that can be clicked.
class EventBasedButton : public BaseButton {
public:
    void PerformAction() override
    {
        if (OnClick) OnClick();
    }
};

/// Answers as soon as the finger is down.
class EventBasedTouch : public BaseButton {
public:
    void ButtonDown() override
    {
        if (CanBeClicked) PerformAction();
    }
    void ButtonUp(bool) override {}
    void PerformAction() override
    {
        if (OnClick) OnClick();
    }
};

}  // namespace game
