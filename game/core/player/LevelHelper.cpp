/*
 * Keeps the player's best result per level in the Levels table and tracks which results still have
 * to go to the backend. A win is merged into the stored row and flagged unsynced; the unsynced
 * rows are read and sent, then handed back to be marked and thinned out. The nested DAO holds the
 * SQL, while the outer class decides when a row changes and groups the writes.
 */
#include "game/core/player/LevelHelper.h"

#include <algorithm>

#include "game/core/database/Transaction.h"

namespace game {

LevelHelper::LevelDao::LevelDao()
    : GenericDao("Levels", {{"levelNo", "INTEGER NOT NULL", &LevelEntity::LevelNo},
                            {"score", "INTEGER NOT NULL DEFAULT 0", &LevelEntity::Score},
                            {"stars", "INTEGER NOT NULL DEFAULT 0", &LevelEntity::Stars},
                            {"synced", "INTEGER NOT NULL DEFAULT 0", &LevelEntity::Synced}})
{
}

LevelEntity LevelHelper::LevelDao::GetLevelEntity(int levelNo) const
{
    auto found = CreateEntityFromSql("select * from Levels where levelNo=? limit 1", {std::int64_t(levelNo)});
    return found.value_or(LevelEntity{{}, levelNo});
}

int LevelHelper::LevelDao::GetHighestLevelUserWon() const
{
    // Ordering with a limit gives an empty table for a new player, where max() would give one row
    // holding null.
    DataTable found = Database().ExecuteQuery("select levelNo from Levels order by levelNo desc limit 1");
    return found.IsEmpty() ? 0 : found[0].Int("levelNo");
}

void LevelHelper::LevelDao::MarkSynced(const LevelEntity& sent)
{
    // Score and stars must still equal what was sent. If 500 points went out and the row has since
    // risen to 700, nothing matches and the row stays unsynced.
    Database().ExecuteUpdate("update Levels set synced=1 where id=? and levelNo=? and score=? and stars=?",
                             {std::int64_t(sent.Id.value_or(0)), std::int64_t(sent.LevelNo), std::int64_t(sent.Score),
                              std::int64_t(sent.Stars)});
}

void LevelHelper::LevelDao::RemoveSynced()
{
    // With levels 1 to 3 synced and 4 unsynced, rows 1 and 2 go and 3 stays, so the highest level
    // can still be read from the table.
    Database().ExecuteUpdate(
        "delete from Levels where id in (select id from Levels where synced=1 and levelNo < "
        "(select max(levelNo) from Levels where synced=1) limit 300)");
}

int LevelHelper::GetHighestLevelUserWon()
{
    if (!highest.Has()) highest.Set(dao.GetHighestLevelUserWon());
    return highest.Get();
}

LevelEntity LevelHelper::GetLevelEntity(int levelNo) const
{
    return dao.GetLevelEntity(levelNo);
}

void LevelHelper::SaveOrUpdateLevel(int levelNo, int score, int stars)
{
    LevelEntity level = dao.GetLevelEntity(levelNo);
    // Score and stars improve independently: 400 points with 3 stars against a stored 500 with 2
    // becomes 500 with 3.
    if (score <= level.Score && stars <= level.Stars) return;
    level.Score = std::max(score, level.Score);
    level.Stars = std::max(stars, level.Stars);
    level.Synced = 0;
    UpdateLevelEntity(level);
}

std::vector<LevelEntity> LevelHelper::GetUnSyncedLevels() const
{
    return dao.CreateEntitiesFromManyRows("select * from Levels where synced=0");
}

bool LevelHelper::AreThereUnSyncedLevelsCount() const
{
    return dao.CreateEntityFromSql("select * from Levels where synced=0 limit 1").has_value();
}

void LevelHelper::MarkLevelsSynced(const std::vector<LevelEntity>& sent)
{
    if (sent.empty()) return;
    // Marking and thinning out are committed together.
    Transaction transaction;
    for (const LevelEntity& level : sent)
        dao.MarkSynced(level);
    dao.RemoveSynced();
    transaction.Commit();
}

void LevelHelper::UpdateLevelEntity(LevelEntity& entity)
{
    dao.CreateOrUpdate(entity);
}

void LevelHelper::RemoveLevelEntity(const LevelEntity& entity)
{
    dao.DeleteEntity(entity);
}

void LevelHelper::Reset()
{
    dao.RemoveAll();
}

}  // namespace game
