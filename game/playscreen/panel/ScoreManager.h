#pragma once
#include "engine/core/Vector.h"
#include "game/Prelude.h"
#include "game/core/SceneSingleton.h"
#include "game/levelfile/MatchType.h"

namespace game {

class Attempt;
class Level;
class MorvexTopPanel;

/// The score of the level in play; every change drives the panel's bar.
class ScoreManager : public SceneSingleton<ScoreManager> {
public:
    static void RaiseScore(int score, Vec3 position = {}, MatchType color = MatchType::None);
    /// Adds also when the level was cancelled.
    static void RaiseSudden(int score);
    /// -1 outside a level.
    static int Score();
    void SceneReloadedSetups(Level& level);

    Ref<MorvexTopPanel> CurrentTopPanel;

private:
    void SetScore(int score);
    Level* level = nullptr;
    Ref<Attempt> attempt;  // the level exists as long as it does
    int currentScore = 0;
};

}  // namespace game
