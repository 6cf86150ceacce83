/*
 * Exchanges the whole progress with the server: tells what this device has, or only asks, and then
 * replaces the local levels and items with the answer. CreateBackendGenericMessage makes that
 * choice, and Write records what was told. Succeeded needs this record to find what has changed
 * during the call and lays that on top of the answer. Once it has succeeded, CallBack sends the
 * commands that follow a full sync.
 */
#include "game/backend/progress/SyncFullCommand.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/Prelude.h"
#include "game/backend/batches/CommandManager.h"
#include "game/backend/progress/AccountProgress.h"
#include "game/backend/progress/SyncCommands.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/identity/Constants.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"

namespace game {

namespace {

BackendInventory ForPlayer(const wire::InventoryMetaData& data)
{
    BackendInventory inventory{.coins = data.coins(),
                               .hammer = data.hammer(),
                               .anvil = data.anvil(),
                               .boxingGlove = data.boxingglove(),
                               .rocket = data.rocket(),
                               .bomb = data.bomb(),
                               .discoBall = data.discoball(),
                               .extra5Moves = data.extra5moves(),
                               .shuffle = data.shuffle(),
                               .userType = data.usertype(),
                               .stars = data.stars(),
                               .life = data.life(),
                               .unlimitedLife = data.unlimitedlife()};
    if (!data.lifetime().empty()) inventory.lifeTime = data.lifetime();
    return inventory;
}

/// Null for a new player. Throws when the server knows only levels that can't exist.
const wire::UserLevelProgressMetaData* HighestLevel(const wire::SyncFullResponseMessage& answer)
{
    // The larger limit counts: with 2000 levels built in and 2100 named by the server, level 2050
    // is taken.
    const int last = std::max(Constants::TotalLevel, ServerInfoDataHelper::Instance().MaxLevel());
    const wire::UserLevelProgressMetaData* highest = nullptr;
    for (const auto& level : answer.levelprogress())
        if (level.levelno() >= 1 && level.levelno() <= last && (!highest || level.levelno() > highest->levelno()))
            highest = &level;
    if (!highest && !answer.levelprogress().empty()) throw std::invalid_argument("no such levels");
    return highest;
}

}  // namespace

bool SyncFullCommand::IsItReallyNeeded()
{
    return LevelHelper::Instance().AreThereUnSyncedLevelsCount() || InventoryHelper::Instance().AreThereUnsyncedItems();
}

wire::GenericMessage SyncFullCommand::CreateBackendGenericMessage()
{
    // The records of an earlier attempt must go, or things that this message doesn't tell would
    // count as told.
    sent.reset();
    told.Clear();
    levels.clear();
    // After a change of the account it only asks. All that differs from a new player's things has come meanwhile.
    if (AccountProgress::IsAwaited()) sent = InventorySnapshot::OfNewPlayer();
    // Who only asks doesn't get to Write, so `levels` stays empty. On a hacked device `sent` is
    // empty too, unless progress is awaited, and nothing from here is added to the answer.
    const bool hasToTell = !AccountProgress::IsAwaited() && !LifeHackHelper::IsHacked();
    return hasToTell ? CommandFor::CreateBackendGenericMessage() : Command::CreateBackendGenericMessage();
}

void SyncFullCommand::Write(wire::SyncFullMessage& message)
{
    levels = LevelHelper::Instance().GetUnSyncedLevels();
    sent = InventorySnapshot::Now();
    for (const LevelEntity& level : levels)
        *message.add_levelprogress() = SyncLevelCommand::MetaDataOf(level);
    *message.mutable_inventory() = sent->Data();
    BatchParts::WriteAll(message);
    // Copied last, so that TakeAll can hold the answer against all that the batch parts have
    // written.
    told = message;
}

FullSync SyncFullCommand::Succeeded(const wire::SyncFullResponseMessage& answer)
{
    CheckServerTime(answer.servertime());
    // Checked before any progress is changed here: a missing inventory would read as 0 of
    // everything.
    if (!answer.has_inventory()) throw std::invalid_argument("a full sync without an inventory");
    if (LifeHackHelper::IsHacked()) LifeHackHelper::Restored();

    wire::InventoryMetaData inventory = answer.inventory();
    // The server's delta comes before the own changes, as Add stops at 0. From 0 coins, a delta of
    // 50 and 30 spent give 20; the other way round it would be 50.
    InventorySnapshot::Add(inventory, answer.deltainventory());
    // A level that began before the account was asked for has taken a new player's life, which doesn't count any more.
    LifeStatusHelper& lives = LifeStatusHelper::Instance();
    // Fewer lives than in the snapshot mean that one was taken since, and that one does count.
    if (AccountProgress::IsAwaited() && sent && lives.GetNumberOfLives() >= sent->Data().life()) lives.SettleLife();
    bool changed = sent && sent->AddChangesSince(inventory);
    // True only when the server's inventory is taken over unaltered.
    bool asSent = !answer.has_deltainventory() && !changed;

    TakeLevels(answer);
    BackendInventory forPlayer = ForPlayer(inventory);
    MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(answer.servertime(), forPlayer.lifeTime);
    InventoryHelper::Instance().SyncInventoryFromBackend(forPlayer, asSent);
    MorvexDateTime::UpdateServerTimeAndResetEarnedLifeCount(answer.servertime(), {});
    lives.ReInit();
    lives.UpdateUnlimitedLifeFromBackend(inventory.unlimitedlife(), Sync::Soon);
    BatchParts::TakeAll(told, answer);
    // Comes after everything has been taken over. If something above throws, the progress is still
    // awaited and can be asked for again.
    AccountProgress::StopAwaiting();
    // What the device holds now is a sum the server hasn't sent, so it has to be told soon.
    if (!asSent) {
        InventoryHelper::DeltaInventorySyncTimeStamp = float(Clock::RealTime());
        InventoryHelper::Instance().ForceSyncServerNow();
    }
    return {true, answer.clientchosen() == 1};
}

void SyncFullCommand::TakeLevels(const wire::SyncFullResponseMessage& answer) const
{
    LevelHelper& own = LevelHelper::Instance();
    std::vector<LevelEntity> wonMeanwhile;
    // Read before Reset clears the store. Without a snapshot the device's own levels aren't
    // carried over.
    if (sent) wonMeanwhile = own.GetUnSyncedLevels();
    // A level counts as told only when score and stars are the same too: told with 2 stars and won
    // again with 3, it is kept.
    std::erase_if(wonMeanwhile, [&](const LevelEntity& level) {
        return std::ranges::any_of(levels, [&](const LevelEntity& told) {
            return told.LevelNo == level.LevelNo && told.Score == level.Score && told.Stars == level.Stars;
        });
    });
    own.Reset();
    if (const wire::UserLevelProgressMetaData* highest = HighestLevel(answer)) {
        LevelEntity level{{}, highest->levelno(), highest->score(), highest->stars()};
        own.UpdateLevelEntity(level);
    }
    // Put back after the server's level, so that wins during the call outlast the reset.
    for (const LevelEntity& level : wonMeanwhile)
        own.SaveOrUpdateLevel(level.LevelNo, level.Score, level.Stars);
}

void SyncFullCommand::CallBack()
{
    CommandFor::CallBack();
    // Neither the commands that follow nor the push tag make sense without the new progress.
    if (!result.Succeeded) return;
    CommandManager::Send(Occasion::FullSync);
    // The tag names the level to play next: 42 when 41 is the highest won.
    PlayerLink::setPushTag(Constants::PushLevelTag,
                           std::to_string(LevelHelper::Instance().GetHighestLevelUserWon() + 1));
}

}  // namespace game
