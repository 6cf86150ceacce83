#include "game/core/outward/AdvertLink.h"

#include "engine/core/Random.h"
#include "game/Prelude.h"

namespace game {

void AdvertLink::ShowInterstitialSometimes(int level)
{
    int percent = level < 20 ? 40 : level < 40 ? 70 : 100;
    if (int drawn = Random::Range(0, 100); drawn < percent || IsAlwaysShown()) ShowInterstitial();
}

}  // namespace game
