/*
 * Pops the logo up, keeps it for half a second, then reports the end and hides it; a skip hides it
 * without a report.
 */
#include "game/playscreen/animations/WinLogoAnimation.h"

#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

namespace game {

void WinLogoAnimation::StartWinLogo(std::function<void()> completed, std::function<void()> loaded)
{
    onComplete = std::move(completed);
    GetObject().SetActive(true);
    if (loaded) loaded();
    GetObject().SetLocalScale(0.3f);
    Tween::Scale(GetObject(), 1, 0.3f).SetEase(Ease::OutBack);
    run = StartRoutine(Play());
}

Routine WinLogoAnimation::Play()
{
    co_await Seconds{0.5};
    // Taken out first, so it runs once. The logo is still active during the call.
    auto completed = std::exchange(onComplete, nullptr);
    if (completed) completed();
    GetObject().SetActive(false);
}

void WinLogoAnimation::SkipAnimation()
{
    onComplete = nullptr;
    run.Stop();
    GetObject().SetActive(false);
}

}  // namespace game
