/*
 * Keeps the score of the current attempt behind static calls that do nothing when no manager
 * exists. Both ways of raising it end in SetScore, which also updates the top panel's bar.
 */
#include "game/playscreen/panel/ScoreManager.h"

#include "game/board/level/Level.h"
#include "game/playscreen/panel/MorvexTopPanel.h"

namespace game {

void ScoreManager::RaiseScore(int score, Vec3, MatchType)
{
    ScoreManager* manager = InstanceOrNull();
    // The attempt is tested before the level is touched, since the raw level pointer is valid only
    // while the attempt lives.
    if (manager && manager->attempt && score != 0 && !manager->level->Cancelled)
        manager->SetScore(manager->currentScore + score);
}

void ScoreManager::RaiseSudden(int score)
{
    if (ScoreManager* manager = InstanceOrNull()) manager->SetScore(manager->currentScore + score);
}

int ScoreManager::Score()
{
    ScoreManager* manager = InstanceOrNull();
    return manager ? manager->currentScore : -1;
}

void ScoreManager::SceneReloadedSetups(Level& newLevel)
{
    level = &newLevel;
    attempt = newLevel.Attempt;
    currentScore = 0;
}

void ScoreManager::SetScore(int score)
{
    currentScore = score;
    if (CurrentTopPanel) CurrentTopPanel->UpdateScoreBar(score);
}

}  // namespace game
