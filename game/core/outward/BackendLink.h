#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/core/PerStart.h"

namespace game {

struct ConsentRecord {
    /// Unix milliseconds.
    int64_t timestamp = 0;
    int64_t userId = 0;
};

/// The few commands that the core itself sends to the backend. The backend's folder sets the calls; without it nothing
/// is sent.
class BackendLink {
public:
    /// Makes the client log in first.
    static inline Slot<void()> sendPing;
    /// All in one request. The reply ends in `ConsentHelper::ConsumeConsentUser`, a failure in `TrySendCommandsAgain`.
    static inline Slot<void(const std::vector<ConsentRecord>&)> sendConsents;
    /// The game was in the background.
    static inline Slot<void()> cameBack;
    static inline Slot<void(const std::string& fileName, const std::string& zipPath)> sendLogFile;
};

}  // namespace game
