#pragma once
#include <functional>

namespace game {

class Level;

// What the dialogs that open and close a level are handed.

/// Shows the goals before the first move.
struct IGoalsBanner {
    virtual ~IGoalsBanner() = default;
    virtual void PrepareGoals(Level& level, std::function<void()> closed) = 0;
};

struct IWinDialog {
    virtual ~IWinDialog() = default;
    /// Counts the stars, saves the result and gives the rewards.
    virtual void Win(Level& level) = 0;
};

struct ILostDialog {
    virtual ~ILostDialog() = default;
    virtual void SetContent(Level& level, bool quit, bool playStinger) = 0;
};

/// Offers extra moves. Accepting goes on with `Level::ContinueLevelAfterDelay`, declining opens the lost dialog.
struct IEgoDialog {
    virtual ~IEgoDialog() = default;
    /// `offer`: the how-manieth of this attempt.
    virtual void SetLevel(Level& level, int offer) = 0;
};

}  // namespace game
