/*
 * Counts levels won in a row, from 0 to MaxRushLevel, in memory and in a stored record.
 * LevelStarted writes 0 to the record and puts the real stage into `backup`, so that a level left
 * unfinished reads as a loss. LevelWin and LevelLost settle the stage through ChangeTo, while
 * RestoreCrownStage gives it back after a crash.
 */
#include "game/events/crownrush/CrownRushEventManager.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/Stored.h"
#include "game/events/live/GeneralEventManager.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::Events> Tell;

/// The stage that a level has taken with it, until the level is decided.
Stored<std::string> backup{CrownRushEventManager::KeyCrownRushBackup};

}  // namespace

void CrownRushEventManager::ProcessData(const EventEntity& newEvent)
{
    // Has to be compared before `event` is replaced, or the new event would be compared with
    // itself.
    const bool isKnown = EventId() != 0 && newEvent.Id == event.Id;
    event = newEvent;
    Tell("CrownRushEventManager processed event for id={0}", EventId());
    if (isKnown) return;  // in the middle of a level its crowns aren't where they are read from
    record = PlayerRecord(KeyCrownRush);
    ParseCrownStage();
}

void CrownRushEventManager::ParseCrownStage()
{
    auto stored = record.Read(2);
    ShouldShowInfoPopupAutomatically = !stored || (!stored->empty() && stored->front() != EventId());
    if (stored && !stored->empty() && stored->front() == EventId()) {
        // The info dialog uses the stage as an index into arrays made for 0 to 3, so a stored 5
        // has to become 3.
        CrownStage = PreviousCrownStage = int(std::clamp<std::int64_t>(stored->back(), 0, MaxRushLevel));
        return;
    }
    CrownStage = PreviousCrownStage = 0;
    Save(0);
}

void CrownRushEventManager::LevelStarted()
{
    Transaction start;
    Save(0);
    // CrownStage keeps its value, as SpecialItems still reads it. For event 7 with two crowns the
    // backup is "7:2".
    if (CrownStage > 0)
        backup = std::to_string(EventId()) + ":" + std::to_string(CrownStage);
    else
        backup.Clear();
    start.Commit();
}

void CrownRushEventManager::LevelWin()
{
    if (CrownStage < MaxRushLevel) {
        int shown = Preferences::GetInt(KeyCrownRush);
        if (shown < MaxRushLevelInfoPopup) {
            Preferences::Set(KeyCrownRush, shown + 1);
            ShouldShowInfoPopupAutomatically = true;
        }
    }
    ChangeTo(std::min(CrownStage + 1, MaxRushLevel));
}

void CrownRushEventManager::LevelLost()
{
    ChangeTo(0);
}

void CrownRushEventManager::ChangeTo(int stage)
{
    // Record and backup change together: a backup left beside a decided stage would undo that
    // stage at the next restore.
    Transaction change;
    PreviousCrownStage = std::exchange(CrownStage, stage);
    Save(stage);
    backup.Clear();
    change.Commit();
}

std::vector<ItemType> CrownRushEventManager::SpecialItems() const
{
    std::vector<ItemType> items;
    for (int i = 0; i < CrownStage; ++i)
        items.insert(items.end(), {ItemType::Rocket, ItemType::Bomb});
    return items;
}

void CrownRushEventManager::RestoreCrownStage()
{
    if (!backup.IsStored()) return;
    Transaction restore;
    // Works without a running event, too. If one is running, it has to parse again, because it may
    // already have read the 0 from LevelStarted.
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(PlayerRecord(KeyCrownRush).Key(), backup.Get());
    backup.Clear();
    restore.Commit();
    if (CrownRushEventManager* running = LiveEvent<CrownRushEventManager>()) running->ParseCrownStage();
}

void CrownRushEventManager::Reset()
{
    Tell("CrownRushEventManager is reset.");
    record.Delete();
    backup.Clear();
}

void CrownRushEventManager::ResetAfterLogout()
{
    Tell("CrownRushEventManager is reset after logout.");
    backup.Clear();
}

}  // namespace game
