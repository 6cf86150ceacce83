#pragma once
#include <functional>

#include "game/core/PerStart.h"

namespace game {

/// What the game asks of adverts. The publisher's folder sets the functions once, before the game starts; until then
/// there are none.
struct AdvertLink {
    /// The highest level won up to which nobody is bothered with them.
    static constexpr int LevelsWithout = 10;
    /// For good: who has ever paid, on any device, sees none but the videos that he asks for.
    static bool AreRemoved();
    static void Remove();

    /// For players who came by an advert.
    static inline Slot<bool()> IsAlwaysShown = [] { return false; };
    static inline Slot<void()> ShowInterstitial = [] {};
    /// The further a player has come, the more often.
    static void ShowInterstitialSometimes(int level);

    /// A video that pays something can be shown.
    static inline Slot<bool()> IsVideoReady = [] { return false; };
    /// `rewarded` is called once the player has seen it to its end, and never if there is none: what it pays is given
    /// and stored in that call.
    static inline Slot<void(std::function<void()> rewarded)> ShowVideo = [](auto) {};
};

}  // namespace game
