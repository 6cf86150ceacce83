/*
 * Drops a title in from above and plays the short flourish of the win logo. Add puts the glow,
 * rays, text and star burst on the logo object and keeps references to the light and the stars.
 * StartWinLogo drops the logo, sets off light and stars as it lands, then leaves the exit to
 * GoAway, which shrinks the logo and deactivates it. SkipAnimation deactivates it at once.
 */
#include "game/playscreen/animations/finale/WinLogoAnimation.h"

#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"
#include "game/playscreen/effects/Celebration.h"
#include "game/shell/screens/Rays.h"
#include "game/shell/screens/Screen.h"

namespace game {

void DropIn(Object& title, Vec3 place)
{
    constexpr float Height = 12;
    title.SetLocalScale(1);
    title.SetLocalPosition({place.x, place.y + Height, place.z});
    Sequence drop(title);
    drop.Append(Tween::LocalMoveY(title, place.y, 0.2f).SetEase(Ease::InQuad));
    drop.Append(Tween::Scale(title, {1.05f, 0.7f, 1}, 0.06f).SetEase(Ease::OutQuad));
    drop.Append(Tween::Scale(title, 1, 0.11f).SetEase(Ease::OutBack));
}

WinLogoAnimation& WinLogoAnimation::Add(Object& logo)
{
    constexpr float Size = 1.5f;
    auto& animation = logo.Add<WinLogoAnimation>();
    Screen light = Screen(logo, Layer::Dialogs, 6).At(0, 0).Group({}, "Light");
    animation.light = light.GetObject();
    for (Vec2 size : {Vec2{20, 16}, Vec2{17, 9}})
        light.At(0, 0).Picture("effects/glow", size).color = Color::Rgb(0x2A0F6E);
    AddRays(light.At(0, 0), 12, Color::Rgb(0xFFB01E).WithAlpha(0.85f));
    Screen(logo, Layer::Dialogs, 10).Text("LevelWon", "shout", {8.6f / Size, 1.6f}).GetObject().SetLocalScale(Size);
    animation.stars = AddStarBurst(logo, 46, 22, 9);
    return animation;
}

Routine WinLogoAnimation::StartWinLogo()
{
    // Equals the 0.2 s fall in DropIn; change both together, or the light opens before or after
    // the landing.
    constexpr float Lands = 0.2f;
    GetObject().SetActive(true);
    DropIn(GetObject());
    light->SetLocalScale(0);
    Sequence shine(*light);
    shine.AppendInterval(Lands);
    shine.Call([stars = stars] {
        if (stars) stars->Play();
    });
    shine.Append(Tween::Scale(*light, 1, 0.25f).SetEase(Ease::OutBack));
    co_await Seconds{0.5};
    // Started but not awaited, so this routine ends after about 0.5 s while the logo is still
    // shrinking.
    StartRoutine(GoAway());
}

Routine WinLogoAnimation::GoAway()
{
    // While the finale begins.
    co_await Tween::Scale(GetObject(), 0, 0.3f).SetEase(Ease::InBack);
    GetObject().SetActive(false);
}

void WinLogoAnimation::SkipAnimation()
{
    GetObject().SetActive(false);
}

}  // namespace game
