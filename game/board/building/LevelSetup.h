#pragma once
#include "game/board/level/LevelBuilder.h"

namespace game {

/// Sets the level scene up for an attempt: a life is taken, the old board goes, the new one is built, and the goals are
/// shown.
class LevelSetup {
public:
    explicit LevelSetup(LevelBuilder& builder) : builder(builder) {}

    /// On every start and retry.
    void SceneReloadedSetups();

private:
    void ClearOldBoard();
    void KeepPooledPieces(Object& newContainer);
    void CreateLevel();

    LevelBuilder& builder;
};

}  // namespace game
