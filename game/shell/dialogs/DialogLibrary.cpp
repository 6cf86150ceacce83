/*
 * Dims the scene behind dialogs with one pixel sprite stretched over the camera's view. Showing
 * and hiding go through `isBackgroundActive`, so a repeated call does nothing, and the fades share
 * one tween, so a new one replaces the last. When the view changes, the sprite is fitted again and
 * the dialogs are rescaled. Once the backdrop is dark, the camera's `livelyFrom` moves up to the
 * dialogs' layer until the next fade begins.
 */
#include "game/shell/dialogs/DialogLibrary.h"

#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/screens/Veil.h"

namespace game {

namespace {

constexpr float Dark = 0.8f, Lighter = 0.2f, Darker = 0.89f;

}  // namespace

DialogLibrary& DialogLibrary::AddToScene()
{
    Object& object = Object::Create("DialogLibrary");
    auto& library = object.Add<DialogLibrary>();
    Object& background = Object::Create("DialogBackground", &object);
    auto& picture = background.Add<SpriteRenderer>(Sprites::Get("effects/pixel"), Layer::Dialogs, -1);
    picture.size = {1, 1};
    picture.color = Veil.WithAlpha(0);
    background.SetActive(false);
    library.DialogBackground = picture;
    return library;
}

void DialogLibrary::FirstFrame()
{
    Cover();
    CameraHelper::ViewChanged.Listen(*this, &DialogLibrary::FollowView);
}

void DialogLibrary::FollowView()
{
    Cover();
    DialogManager::Instance().RescaleDialogs();
}

void DialogLibrary::Cover()
{
    Object& background = DialogBackground->GetObject();
    background.SetPosition(CameraHelper::Center);
    background.SetLocalScale({CameraHelper::Width, CameraHelper::Height, 1});
}

void DialogLibrary::Fade(float alpha, float duration, float delay)
{
    backgroundFade.Kill();
    SetCalmBehind(false);
    backgroundFade = Tween::Fade(*DialogBackground, alpha, duration).SetDelay(delay);
    // `Dark` and `Darker` reach this limit; `Lighter` and 0 do not, so `livelyFrom` stays at the
    // default layer for them.
    if (alpha >= Dark) backgroundFade.OnComplete([self = Ref(this)] { self->SetCalmBehind(true); });
}

void DialogLibrary::SetCalmBehind(bool calm)
{
    if (CameraHelper::CurrentCamera) CameraHelper::CurrentCamera->livelyFrom = calm ? Layer::Dialogs : Layer::Default;
}

void DialogLibrary::ShowDialogBackground(bool lighter, float duration, float delay)
{
    if (std::exchange(isBackgroundActive, true)) return;
    // A fade that still runs is left at its present alpha, so the backdrop turns round from there
    // instead of jumping to 0.
    if (!backgroundFade.IsActive()) DialogBackground->SetAlpha(0);
    DialogBackground->GetObject().SetActive(true);
    Cover();
    Fade(lighter ? Lighter : Dark, duration, delay);
}

void DialogLibrary::ShowDialogBackgroundFast()
{
    if (std::exchange(isBackgroundActive, true)) return;
    backgroundFade.Kill();
    DialogBackground->GetObject().SetActive(true);
    Cover();
    DialogBackground->SetAlpha(Dark);
    SetCalmBehind(true);
}

void DialogLibrary::DarkenBackground()
{
    Fade(Darker, FadeDuration);
}

void DialogLibrary::HideDialogBackground()
{
    if (!std::exchange(isBackgroundActive, false)) return;
    Fade(0, FadeDuration);
    // The target 0 is below `Dark`, so `Fade` has set no completion of its own. The object stays
    // active until the fade is over.
    backgroundFade.OnComplete([background = DialogBackground] { background->GetObject().SetActive(false); });
}

}  // namespace game
