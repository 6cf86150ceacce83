#pragma once
#include "game/core/Service.h"
#include "game/publisher/records/PlayerData.h"

namespace game {

/// The publisher's counters of this device; each change is stored.
class DataSaveManager : public Service<DataSaveManager> {
public:
    /// Those of `dictPassedLevel` are "Level_60", "Level_70"... up to the last one.
    static constexpr int FirstMilestone = 60, LastMilestone = 180, MilestoneInterval = 10;

    /// Reads the record, or makes the first one.
    DataSaveManager() { InitData(); }

    const PlayerData& Data() const { return playerData; }

    void PassLevel(int level);
    /// It is a milestone, and was passed.
    bool Evented(int level) const;
    void Pay(float amount);
    void GameFail();
    void PlayRewardedAds();
    void PlayInterstitalAds();
    /// Has seen enough adverts to count as a player whom one has won.
    bool CanEngaged() const { return playerData.InterCount > 44 && playerData.RewardedCount >= 20; }

private:
    void InitData();
    void SaveData() const;

    PlayerData playerData;
};

}  // namespace game
