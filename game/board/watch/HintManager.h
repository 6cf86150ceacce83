#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "game/board/Hold.h"
#include "game/board/grid/MatchGroup.h"
#include "game/levelfile/MatchType.h"

namespace game {

/// Watches the board every frame: marks cubes that would make a special item and specials that would combine, shuffles
/// a board without a move, and tells the level when the moves have run out.
class HintManager : public Component {
public:
    static HintManager* Instance();
    static void ResetSelf();

    void SceneReloadedSetups();
    void EnableHints() { isWatching = true; }
    void DisableHints() { isWatching = false; }
    bool IsWatching() const { return isWatching; }
    void UpdateGoalHints();
    void DisableComboHints();
    void StopSpecialItemMarks();
    Hold BlockShuffle() { return shuffleBlocks.Take(); }

    std::vector<MatchType> GoalTypes;

    void Created() override;
    void Update() override;
    void Destroyed() override;

private:
    bool isWatching = false, comboHints = true;
    int lastLostCheck = 0;  // frame
    HoldCount shuffleBlocks;
    std::vector<MatchGroup> allMatches;
};

}  // namespace game
