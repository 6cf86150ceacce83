#pragma once

namespace game {

/// What is kept for a user elsewhere learns who he is now.
struct UserIdChangeListener {
    /// When the game starts, and whenever another account may play.
    static void UserIdChanged();
};

}  // namespace game
