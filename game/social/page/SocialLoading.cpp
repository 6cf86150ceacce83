/*
 * Builds a hidden wheel on a screen, then asks the given function every frame whether to show and
 * turn it.
 */
#include "game/social/page/SocialLoading.h"

#include <cmath>

#include "engine/core/Clock.h"

namespace game {

SocialLoading& SocialLoading::AddTo(Screen& screen, std::function<bool()> isWanted)
{
    Screen place = screen.Group({}, "Loading");
    auto& loading = place.GetObject().Add<SocialLoading>();
    Screen shown = place.At(0, 0).Group({}, "Wheel");
    shown.At(0, 0).Picture("ui/toast", {1.6f, 1.6f});
    loading.wheel = shown.At(0, 0).Picture("ui/loading").GetObject();
    loading.shown = shown.GetObject();
    // Hides just the inner group: the component sits on the outer one, so its Update can still
    // bring the wheel back.
    loading.shown->SetActive(false);
    loading.isWanted = std::move(isWanted);
    return loading;
}

void SocialLoading::Update()
{
    constexpr float Patience = 0.1f, Step = 30, StepsInSecond = 12;
    waited = isWanted() ? waited + Clock::Delta() : 0;
    shown->SetActive(waited >= Patience);
    // Whole steps make it tick instead of glide: after 0.5 seconds floor(6) gives -180.
    wheel->SetLocalRotation(-Step * std::floor(waited * StepsInSecond));
}

}  // namespace game
