#pragma once
#include "engine/files/Preferences.h"

namespace game {

/// A number in the device's preferences.
class AdvertCounter {
public:
    constexpr explicit AdvertCounter(const char* key) : key(key) {}
    operator int() const { return engine::Preferences::GetInt(key); }
    void Raise() const { engine::Preferences::Set(key, *this + 1); }

private:
    const char* key;
};

/// What this device has seen of adverts.
struct AdvertCounters {
    /// The shop counts these.
    static constexpr AdvertCounter PurchaseCount{"PurchaseCount"};
    static constexpr AdvertCounter LoseCount{"LoseCount"};
    static constexpr AdvertCounter RewardedAdsPlayCount{"RewardedAdsPlayCount"};
    static constexpr AdvertCounter InterstitialAdsPlayCount{"InterstitialAdsPlayCount"};
    static constexpr AdvertCounter RewardedAdsClickCount{"RewardedAdsClickCount"};
    static constexpr AdvertCounter InterstitialAdsClickCount{"InterstitialAdsClickCount"};
    static constexpr AdvertCounter BannerAdsClickCount{"BannerAdsClickCount"};
};

}  // namespace game
