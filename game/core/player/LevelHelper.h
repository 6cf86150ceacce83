#pragma once
#include <vector>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

struct LevelEntity : Entity {
    int LevelNo = 0, Score = 0, Stars = 0;
    /// 1: the backend has this result.
    int Synced = 0;
};

/// The levels that the player has won, with the best score and the best stars of each.
class LevelHelper : public Service<LevelHelper> {
public:
    /// 0 for a new player; the level after it is the next to play.
    int GetHighestLevelUserWon();
    /// A level without a result gives one of zeros that is not stored. Results that the backend has are forgotten, all
    /// but the highest.
    LevelEntity GetLevelEntity(int levelNo) const;
    void SaveOrUpdateLevel(int levelNo, int score, int stars);

    std::vector<LevelEntity> GetUnSyncedLevels() const;
    bool AreThereUnSyncedLevelsCount() const;
    /// `sent` is what the backend has got. Results that have become better since stay unsynced.
    void MarkLevelsSynced(const std::vector<LevelEntity>& sent);

    void UpdateLevelEntity(LevelEntity& entity);
    void RemoveLevelEntity(const LevelEntity& entity);
    void Reset();

private:
    class LevelDao : public GenericDao<LevelEntity> {
    public:
        LevelDao();
        LevelEntity GetLevelEntity(int levelNo) const;
        int GetHighestLevelUserWon() const;
        /// Unless it has become better since.
        void MarkSynced(const LevelEntity& sent);
        /// At most 300 at a time, never the highest level.
        void RemoveSynced();
    };

    LevelDao dao;
    Remembered<int> highest;
};

}  // namespace game
