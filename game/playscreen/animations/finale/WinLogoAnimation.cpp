#include "game/playscreen/animations/finale/WinLogoAnimation.h"

#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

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

Routine WinLogoAnimation::StartWinLogo()
{
    GetObject().SetActive(true);
    DropIn(GetObject());
    co_await Seconds{0.5};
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
