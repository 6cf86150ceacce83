/*
 * Counts what the player does in a record held in memory, and hands the whole record to
 * StorageTool after each counted change. The constructor loads it, so it is complete before the
 * first counter moves.
 */
#include "game/publisher/records/DataSaveManager.h"

#include "game/core/player/LevelHelper.h"
#include "game/publisher/engagement/Engagement.h"
#include "game/publisher/records/StorageTool.h"

namespace game {

void DataSaveManager::InitData()
{
    // Must precede the load: a stored record replaces it, so this level only stays in a new one.
    playerData.CurLevel = LevelHelper::Instance().GetHighestLevelUserWon();
    StorageTool::LoadClassFromLocal(playerData);
    // Comes after the load; try_emplace leaves a milestone that is already stored as passed at 1.
    for (int level = FirstMilestone; level <= LastMilestone; level += MilestoneInterval)
        playerData.dictPassedLevel.try_emplace("Level_" + std::to_string(level), 0);
    playerData.Ver = Engagement::Instance().engageVersionCode;
}

void DataSaveManager::PassLevel(int level)
{
    auto milestone = playerData.dictPassedLevel.find("Level_" + std::to_string(level));
    if (milestone == playerData.dictPassedLevel.end()) return;
    milestone->second = 1;
    SaveData();
}

bool DataSaveManager::Evented(int level) const
{
    auto milestone = playerData.dictPassedLevel.find("Level_" + std::to_string(level));
    return milestone != playerData.dictPassedLevel.end() && milestone->second != 0;
}

void DataSaveManager::Pay(float amount)
{
    playerData.PurchaseAmount += amount;
    SaveData();
}

void DataSaveManager::GameFail()
{
    ++playerData.FailCount;
    SaveData();
}

void DataSaveManager::PlayRewardedAds()
{
    ++playerData.RewardedCount;
    SaveData();
}

void DataSaveManager::PlayInterstitalAds()
{
    ++playerData.InterCount;
    SaveData();
}

void DataSaveManager::SaveData() const
{
    StorageTool::SaveClassToLocal(playerData);
}

}  // namespace game
