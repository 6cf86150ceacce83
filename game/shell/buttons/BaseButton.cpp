/*
 * Shows a press by shrinking the button and a disabled state by greying it, and runs OnClick with
 * a sound when a valid click ends. ButtonUp of the base class decides whether PerformAction is
 * reached, so overrides here must pass the call on.
 */
#include "game/shell/buttons/BaseButton.h"

#include "game/shell/audio/AudioManager.h"
#include "game/shell/lists/VerticalScrollController.h"

namespace game {

namespace {

constexpr float PressedScale = 0.94f;
constexpr Color Grey{0.5f, 0.5f, 0.5f, 1};

}  // namespace

void SpriteButton::ButtonDown()
{
    if (!CanBeClicked) return;
    PerformActionOnDown();
    GetObject().SetLocalScale(PressedScale);
}

// The scale goes back to 1 even if the click isn't valid or the button was disabled during the
// press; a button thus has to rest at scale 1.
void SpriteButton::ButtonUp(bool isValidClick)
{
    GetObject().SetLocalScale(1);
    BaseButton::ButtonUp(isValidClick);
}

void SpriteButton::DisableButton(bool changeColor)
{
    if (changeColor) Tint(Grey);
    CanBeClicked = false;
}

void SpriteButton::EnableButton()
{
    // White replaces whatever colour the pictures had before, also after DisableButton(false),
    // which leaves it alone.
    Tint(White);
    CanBeClicked = true;
}

void SpriteButton::Tint(Color color)
{
    if (auto* own = GetObject().Get<SpriteRenderer>())
        own->color = color;
    else
        for (auto* picture : GetObject().GetAll<SpriteRenderer>())
            picture->color = color;
}

void EventBasedSpriteButton::PerformAction()
{
    // Without an action there is no click sound either.
    if (!OnClick) return;
    AudioManager::Play(IsCloseButton ? AudioTag::UiClose : AudioTag::UiClick);
    OnClick();
}

void NotScrollableSpriteButton::ButtonDown()
{
    SpriteButton::ButtonDown();
    // Asked after the press, since PerformActionOnDown may have disabled the button.
    if (CanBeClicked) VerticalScrollController::InvalidateScrolls();
}

void NotScrollableSpriteButton::ButtonUp(bool isValidClick)
{
    SpriteButton::ButtonUp(isValidClick);
    VerticalScrollController::InvalidateScrolls();
}

void NotScrollableSpriteButton::PerformAction()
{
    if (!OnClick) return;
    AudioManager::Play(AudioTag::UiClick);
    OnClick();
}

}  // namespace game
