#include "game/social/page/SocialLoading.h"

#include <cmath>

#include "engine/core/Clock.h"

namespace game {

SocialLoading& SocialLoading::AddTo(Screen& screen, std::function<bool()> isWanted)
{
    Screen place = screen.Group({}, "Loading");
    auto& loading = place.GetObject().Add<SocialLoading>();
    loading.wheel = place.At(0, 0).Picture("ui/loading");
    loading.wheel->GetObject().SetActive(false);
    loading.isWanted = std::move(isWanted);
    return loading;
}

void SocialLoading::Update()
{
    constexpr float Patience = 0.1f, Step = 30, StepsInSecond = 12;
    waited = isWanted() ? waited + Clock::Delta() : 0;
    Object& object = wheel->GetObject();
    object.SetActive(waited >= Patience);
    object.SetLocalRotation(-Step * std::floor(waited * StepsInSecond));
}

}  // namespace game
