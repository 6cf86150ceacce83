#pragma once
#include <cstdint>

#include "game/core/player/PlayerReport.h"

namespace game {

/// The player when the clock was found to have been turned.
struct LifeHackData {
    PlayerReport Inventory;
    int Level = 0;
    /// Of the champions league, 0 outside it.
    int Stage = 0;
};

/// Remembers that lives came back faster than time passed, until the map has told the player and reported it.
class LifeHackHelper {
public:
    static constexpr int HackCheckInterval = 5;  // seconds
    static constexpr int MaxPingTryCount = 3;

    /// The backend has switched the check on.
    static bool FeatureFlagLifeHack();
    static void SetFeatureFlagLifeHack(bool on);
    /// A full sync has restored the backend's state since.
    static bool IsRestored();
    static void Restored();

    static bool IsHacked();
    /// Whether the last finding is old enough to check again.
    static bool NeedHackCheck();
    /// While it holds, syncs, logins and the opening of chests wait.
    static bool WaitHackCheck();
    static void PingSent();
    /// Whether to try again.
    static bool PingFailed();
    static void Hacked(bool hacked);
    static void SendEvent();
    static void Reset();
};

}  // namespace game
