/*
 * Keeps the lasting choice against adverts in the preferences and decides by level and chance
 * whether an interstitial is shown. IsAlwaysShown overrides the draw, but not the limit of
 * LevelsWithout.
 */
#include "game/core/outward/AdvertLink.h"

#include "engine/core/Random.h"
#include "engine/files/Preferences.h"
#include "game/Prelude.h"
#include "game/core/developer/DebugManager.h"
#include "game/core/identity/UserIdHelper.h"

namespace game {

namespace {

constexpr const char* RemovedKey = "RemoveAds";

}  // namespace

bool AdvertLink::AreRemoved()
{
    return Preferences::GetInt(RemovedKey) == 1 || UserIdHelper::Instance().IsPaidUser;
}

void AdvertLink::Remove()
{
    Preferences::Set(RemovedKey, 1);
}

void AdvertLink::ShowInterstitialSometimes(int level)
{
    DebugManager::Note("--Check Ads show--");
    if (level <= LevelsWithout) return;
    // Level 10 has already returned; 11 to 19 give 40, 20 to 39 give 70, and from 40 on 100.
    int percent = level < 20 ? 40 : level < 40 ? 70 : 100;
    if (int drawn = Random::Range(0, 100); drawn < percent || IsAlwaysShown()) ShowInterstitial();
}

}  // namespace game
