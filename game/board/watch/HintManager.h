#pragma once
#include <vector>

#include "game/board/grid/MatchGroup.h"
#include "game/core/Hold.h"
#include "game/core/SceneSingleton.h"
#include "game/levelfile/MatchType.h"

namespace game {

class Level;

/// Watches the board every frame: marks cubes that would make a special item and specials that would combine, shuffles
/// a board without a move, and tells the level when the moves have run out.
class HintManager : public SceneSingleton<HintManager> {
public:
    void SceneReloadedSetups();
    /// Nothing after the level is won.
    void EnableHints();
    void DisableHints() { isWatching = false; }
    bool IsWatching() const { return isWatching; }
    void UpdateGoalHints();
    void DisableComboHints();
    void StopSpecialItemMarks();
    Hold BlockShuffle() { return shuffleBlocks.Take(); }

    /// The colours still asked for by goals, in their order.
    std::vector<MatchType> GoalTypes;

    void Update() override;

private:
    /// Marks the group's items. True when it shows a combination.
    bool ShowHints(const MatchGroup& group);
    void HandleDeadBoard(Level& level, bool canFire);

    bool isWatching = false, comboHints = true;
    int lastLostCheck = 0;  // frame
    HoldCount shuffleBlocks;
    std::vector<MatchGroup> allMatches;
};

}  // namespace game
