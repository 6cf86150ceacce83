#pragma once
#include <functional>

#include "game/core/player/InventoryItemType.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

class Level;
struct LevelResult;

// What the dialogs that open and close a level are handed.

/// Shows the goals before the first move.
struct IGoalsBanner {
    virtual ~IGoalsBanner() = default;
    virtual void PrepareGoals(Level& level, std::function<void()> closed) = 0;
};

struct IWinDialog {
    virtual ~IWinDialog() = default;
    virtual void Win(const Level& level, const LevelResult& result) = 0;
};

struct ILostDialog {
    virtual ~ILostDialog() = default;
    virtual void SetContent(Level& level, bool playStinger) = 0;
};

/// Offers extra moves. Accepting goes on with `Level::ContinueLevelAfterDelay`, declining opens the lost dialog.
struct IEgoDialog {
    virtual ~IEgoDialog() = default;
    /// `offer`: the how-manieth of this attempt.
    virtual void SetLevel(Level& level, int offer) = 0;
};

/// Sells one booster for coins.
struct IBuyResourcesDialog {
    virtual ~IBuyResourcesDialog() = default;
    /// `closed` gets what was bought, or `None`.
    virtual void SetResourceItem(InventoryItemType item, std::function<void(InventoryItemType)> closed) = 0;
};

/// Lets the player choose a colour.
struct IPaintBrushDialog {
    virtual ~IPaintBrushDialog() = default;
    /// `closed` gets the colour, or `None`.
    virtual void ChooseColor(std::function<void(MatchType)> closed) = 0;
};

}  // namespace game
