#pragma once
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "game/core/PerStart.h"

namespace game {

// Services of other companies that hear from the game. Nothing comes back from them, and the game never waits for one.

/// Finds out which adverts bring players who stay.
class IAttribution {
public:
    virtual ~IAttribution() = default;
    virtual void Start(const std::string& key, const std::string& applicationId) = 0;
    virtual void Send(const std::string& event, const std::string& value) = 0;
};

/// Keeps records that the publisher evaluates.
class ICloudStorage {
public:
    virtual ~ICloudStorage() = default;
    virtual void Start(const std::string& applicationId, const std::string& key, const std::string& address) = 0;
    virtual void Save(const std::string& recordClass, const nlohmann::json& fields) = 0;
};

/// The social network's own statistics of the game.
class ISocialEvents {
public:
    virtual ~ISocialEvents() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Log(const std::string& event, std::optional<float> value) = 0;
};

/// Set before the game starts; null: nobody hears of it.
struct Partners {
    static inline PerStart<IAttribution*> Attribution = nullptr;
    static inline PerStart<ICloudStorage*> CloudStorage = nullptr;
    static inline PerStart<ISocialEvents*> SocialEvents = nullptr;
};

}  // namespace game
