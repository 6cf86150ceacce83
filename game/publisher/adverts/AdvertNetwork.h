#pragma once
#include <string>

#include "engine/core/Signal.h"
#include "game/Prelude.h"

namespace game {

enum class AdvertFormat { Rewarded, Interstitial, Banner, MediumRectangle };

/// What the network tells of an advert.
struct AdvertEvent {
    enum Kind { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, Hidden, Rewarded };
    AdvertFormat Format;
    Kind What;
    /// Why it failed, or what the reward is called.
    std::string Text;
    int Amount = 0;
};

/// Whoever sells the adverts and shows them. Full-screen ones are loaded before they are shown, and stand above the
/// game while it waits.
class IAdvertNetwork {
public:
    struct Account {
        std::string Key, UserId, Environment;
    };
    virtual ~IAdvertNetwork() = default;

    /// `started` is called once adverts can be loaded.
    virtual void Start(const Account& account, std::function<void()> started) = 0;
    /// Ends in `Loaded` or `LoadFailed`. `unit` is the network's name for the place of the advert.
    virtual void Load(AdvertFormat format, const std::string& unit) = 0;
    virtual bool IsLoaded(AdvertFormat format) const = 0;
    /// Only what is loaded. Ends in `Hidden` or `DisplayFailed`.
    virtual void Show(AdvertFormat format) = 0;
    virtual void Hide(AdvertFormat format) = 0;

    Signal<AdvertEvent> Happened;
};

}  // namespace game
