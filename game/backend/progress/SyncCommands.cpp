/*
 * Tells the server about won levels and owned items, and marks as synced only what it has
 * confirmed. Each command compares or marks by what it sent, so anything that changes while the
 * call is under way stays unsynced.
 */
#include "game/backend/progress/SyncCommands.h"

#include "game/core/clock/MorvexDateTime.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"

namespace game {

SyncLevelCommand::SyncLevelCommand()
    : CommandFor(wire::SYNC_LEVEL_MSG), levels(LevelHelper::Instance().GetUnSyncedLevels())
{
}

bool SyncLevelCommand::IsValid() const
{
    // Asks the store, not the own list: another sync may have confirmed these levels since the
    // command was made.
    return LevelHelper::Instance().AreThereUnSyncedLevelsCount();
}

wire::UserLevelProgressMetaData SyncLevelCommand::MetaDataOf(const LevelEntity& level)
{
    wire::UserLevelProgressMetaData data;
    data.set_levelno(level.LevelNo);
    data.set_score(level.Score);
    data.set_stars(level.Stars);
    return data;
}

void SyncLevelCommand::Write(wire::SyncLevelMessage& message)
{
    for (const LevelEntity& level : levels)
        *message.add_progress() = MetaDataOf(level);
}

bool SyncLevelCommand::Succeeded(const NoBody&)
{
    LevelHelper::Instance().MarkLevelsSynced(levels);
    return true;
}

bool SyncInventoryCommand::ShouldPerformed()
{
    return InventoryHelper::Instance().AreThereUnsyncedItems();
}

void SyncInventoryCommand::Write(wire::SyncInventoryMessage& message)
{
    sent = InventorySnapshot::Now();
    *message.mutable_inventory() = sent.Data();
}

bool SyncInventoryCommand::Succeeded(const wire::SyncInventoryResponseMessage& answer)
{
    CheckServerTime(answer.servertime());
    if (IsStale()) return false;
    bool bought = sent.HasUnlimitedLifeChanged();
    // After a change of the grant the server's seconds are out of date and must not replace the
    // own ones.
    if (!bought) LifeStatusHelper::Instance().UpdateUnlimitedLifeFromBackend(answer.unlimitedlife(), Sync::Known);
    MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(answer.servertime(), {});
    // If 100 coins were sent and 90 are left, the items stay unsynced, so that the 90 can still be
    // told.
    if (!bought && sent.IsSame()) InventoryHelper::Instance().MarkInventoriesAsSynced();
    return true;
}

}  // namespace game
