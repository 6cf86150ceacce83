#pragma once
#include <functional>

namespace game {

/// The adverts around a level. The publisher's services set the functions once, before the game starts; until then
/// there are none.
struct LevelAdverts {
    /// Levels passed, as the adverts count them.
    static inline std::function<int()> PassedLevels = [] { return 0; };
    /// For players who came by an advert.
    static inline std::function<bool()> IsAlwaysShown = [] { return false; };
    static inline std::function<void()> ShowInterstitial = [] {};
    /// A video that pays for more moves can be shown.
    static inline std::function<bool()> IsVideoReady = [] { return false; };
    /// `rewarded` is called once the player has seen it.
    static inline std::function<void(std::function<void()> rewarded)> ShowVideo = [](auto) {};

    /// The further a player has come, the more often.
    static void ShowInterstitialSometimes(int level);
};

}  // namespace game
