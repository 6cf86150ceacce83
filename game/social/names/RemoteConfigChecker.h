#pragma once
#include <functional>
#include <optional>
#include <string>

#include "game/backend/calls/Reply.h"

namespace game {

/// Asks an address for data that is newer than what the game has, such as a list of bad words.
class RemoteConfigChecker {
public:
    /// Gets nothing when there is nothing new, or it can't be had now.
    using DataReceived = std::function<void(const std::optional<wire::RemoteConfigData>&)>;

    RemoteConfigChecker(std::string endPoint, int version, DataReceived onDataReceived)
        : endPoint(std::move(endPoint)), version(version), onDataReceived(std::move(onDataReceived))
    {
    }
    /// Calls back once.
    void FetchData() const;

private:
    std::string endPoint;
    int version;
    DataReceived onDataReceived;
};

}  // namespace game
