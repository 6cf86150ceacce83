/*
 * Passes points to the active level and does nothing without one.
 */
#include "game/board/level/ScoreManager.h"

#include "game/board/level/LevelBuilder.h"

namespace game {

// Position and color are ignored; points for a cancelled level are dropped, unlike in RaiseSudden.
void ScoreManager::RaiseScore(int score, Vec3, MatchType)
{
    Level* level = LevelBuilder::ActiveLevel();
    if (level && score != 0 && !level->IsCancelled()) level->AddScore(score);
}

void ScoreManager::RaiseSudden(int score)
{
    if (Level* level = LevelBuilder::ActiveLevel()) level->AddScore(score);
}

int ScoreManager::Score()
{
    Level* level = LevelBuilder::ActiveLevel();
    return level ? level->Score() : -1;
}

}  // namespace game
