#pragma once

namespace game {

/// Clears the player's state when the account changes or the backend asks for it.
class ResetManager {
public:
    static void Reset();
    /// Keeps the inbox in a file for when the player comes back.
    static void ResetAll();
    /// Also shared tables, the device's preferences, the cloud's backup and the log. The game starts anew after it.
    static void WipeAll();
    static void TruncateTables();
};

}  // namespace game
