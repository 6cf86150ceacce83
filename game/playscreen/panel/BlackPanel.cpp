/*
 * Covers the camera's view with a tinted sprite and a collider, both disabled until ShowPanel. The
 * sprite's alpha sets how dark the screen is and the collider catches the touches, so hiding drops
 * the collider at once and the sprite after its fade. The fades share one tween, which is killed
 * before the alpha is driven anew.
 */
#include "game/playscreen/panel/BlackPanel.h"

#include "engine/scene/Template.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/screens/Veil.h"

namespace game {

namespace {

constexpr float Dimmed = 0.8f, FadeDuration = 0.35f;
// The gear at order 205 and the column at 210, built by BottomPanel, stay in front of this.
constexpr int BehindSettings = 200;

}  // namespace

const Template BlackPanel::Prefab("BlackPanel", [](Object& object) {
    auto& panel = object.Add<BlackPanel>();
    auto& window = object.Add<SpriteRenderer>(Sprites::Get("effects/pixel"), Layer::UI, BehindSettings);
    window.color = Veil.WithAlpha(0);
    window.SetEnabled(false);
    panel.CurrentBlackwindow = window;
    panel.CurrentCollider = object.Add<Collider>();
    panel.CurrentCollider->SetEnabled(false);
    object.SetTag(SpriteButtonListener::SpriteButtonTag);
    object.Add<EventBasedButton>().OnClick = [] {
        SettingsPanel* settings = SettingsPanel::InstanceOrNull();
        // SettingsClicked is a toggle: without the Showing check a click here could open the
        // column instead.
        if (settings && settings->Showing()) settings->SettingsClicked();
    };
});

void BlackPanel::FirstFrame()
{
    Cover();
    CameraHelper::ViewChanged.Listen(*this, &BlackPanel::Cover);
}

void BlackPanel::Cover()
{
    CurrentBlackwindow->size = CurrentCollider->size = {CameraHelper::Width, CameraHelper::Height};
    GetObject().SetPosition(CameraHelper::Center);
}

void BlackPanel::Fade(float alpha)
{
    fade.Kill();
    fade = Tween::Fade(*CurrentBlackwindow, alpha, FadeDuration);
}

void BlackPanel::ShowPanel()
{
    CurrentCollider->SetEnabled(true);
    CurrentBlackwindow->SetEnabled(true);
    Fade(Dimmed);
}

void BlackPanel::HidePanel()
{
    CurrentCollider->SetEnabled(false);
    Fade(0);
    // The sprite has to stay enabled while it fades. The Ref is tested because the window may be
    // gone by then.
    fade.OnComplete([window = CurrentBlackwindow] {
        if (window) window->SetEnabled(false);
    });
}

void BlackPanel::HidePanelFast()
{
    fade.Kill();
    CurrentCollider->SetEnabled(false);
    CurrentBlackwindow->SetAlpha(0);
    CurrentBlackwindow->SetEnabled(false);
}

}  // namespace game
