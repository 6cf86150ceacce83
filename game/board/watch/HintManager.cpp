/*
 * Reads all match groups of the board in Update, marks them through ShowHints, and then judges
 * whether the level can go on. Marks may change while pieces fall, but a shuffle or a loss waits
 * until the level has settled. Each such outcome clears `isWatching`, so it is reported once;
 * EnableHints starts the watch again.
 */
#include "game/board/watch/HintManager.h"

#include "engine/core/Clock.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/watch/ShuffleManager.h"
#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/items/base/SpecialItem.h"
#include "game/items/cubes/SolidColorItem.h"
#include "game/shell/GameLinks.h"

namespace game {

void HintManager::EnableHints()
{
    Level* level = LevelBuilder::ActiveLevel();
    isWatching = level && !level->IsWon();
}

// Nothing sets `comboHints` again, so the marks stay off for this manager.
void HintManager::DisableComboHints()
{
    comboHints = false;
    if (Level* level = LevelBuilder::ActiveLevel())
        for (Cell* cell : level->CurrentGrid->WalkOnExistings())
            if (Item* item = cell->CurrentItem(); item && item->IsSpecialItem())
                static_cast<SpecialItem*>(item)->DisplayComboHint(false);
}

void HintManager::StopSpecialItemMarks()
{
    if (Level* level = LevelBuilder::ActiveLevel())
        for (Cell* cell : level->CurrentGrid->WalkOnExistings())
            if (Item* item = cell->CurrentItem(); item && IsCube(item->GetItemType()))
                static_cast<SolidColorItem*>(item)->ShowPlainPicture();
}

void HintManager::Update()
{
    Level* level = LevelBuilder::ActiveLevel();
    if (!isWatching || SlowCheckTime::ShouldPass() || GameLinks::IsTutorialActive() || !level ||
        !LevelBuilder::IsLevelDataLoaded)
        return;
    if (!MarksWhileFalling && !FallManager::IsAtRest()) return;
    level->CurrentGrid->PopulateAllMatchesIntoList(allMatches);
    int groups = 0, combos = 0;
    bool canFire = false;
    for (const MatchGroup& group : allMatches) {
        // Every group must pass through ShowHints, as it both draws the marks and tells whether
        // the group counts as a combination.
        groups += group.CanMatchExplode;
        Item* start = group.ClickedCell->CurrentItem();
        canFire |= start && start->IsSpecialItem() && !group.ClickedCell->HasCellItem();
        combos += ShowHints(group);
    }
    if (level->IsWon() || level->IsCancelled() || !level->HasSettled()) return;
    // With 3 groups that can explode and 1 combination there is still an ordinary match, and only
    // the moves are checked. With 0 and 0, or 1 and 1, the board is handled as dead.
    if (groups == combos)
        HandleDeadBoard(*level, canFire);
    else if (level->MovesLeft() <= 0 && IsSeenAgain()) {
        isWatching = false;
        level->LostLevel();
    }
}

// Asked in frame 100 it notes 100 and says no; asked again in 101 it says yes, as 100 + 1 is 101.
// A frame without the question starts the count anew. Both ways to lose share the note, and an
// update asks at most once.
bool HintManager::IsSeenAgain()
{
    return std::exchange(lastLostCheck, Clock::Frame()) + 1 == Clock::Frame();
}

bool HintManager::ShowHints(const MatchGroup& group)
{
    bool shown = false;
    for (Cell* cell : group.AllCells) {
        Item* item = cell->CurrentItem();
        if (!item) continue;
        if (item->IsSpecialItem()) {
            if (item->IsFalling) continue;
            if (comboHints) static_cast<SpecialItem*>(item)->DisplayComboHint(group.CanGenerateCombo);
            // Counted even when combo hints are off, so that hiding the marks does not change how
            // the board is judged.
            shown |= group.CanGenerateCombo;
        } else if (IsCube(item->GetItemType())) {
            auto* cube = static_cast<SolidColorItem*>(item);
            if (!group.CanGenerateSpecialItem)
                cube->UpdateSprites(ItemType::None);
            else if (!group.AtLeastOneFalling)
                cube->UpdateSprites(group.SpecialItemType);
        }
    }
    return shown;
}

void HintManager::HandleDeadBoard(Level& level, bool canFire)
{
    if (shuffleBlocks) return;
    // A single cell that items can't fall into now puts off the shuffle and the loss.
    for (Cell* cell : level.CurrentGrid->WalkOnExistings())
        if (!cell->CanItemsFallInside()) return;
    if (ShuffleManager::TryShuffle(*level.CurrentGrid)) {
        isWatching = false;
        return;
    }
    if (canFire && level.MovesLeft() > 0) return;  // the player may still fire a special item
    if (!IsSeenAgain()) return;
    isWatching = false;
    // A special item that could fire means that only the moves are missing, so this is an ordinary
    // loss. Otherwise more moves would not help.
    if (canFire)
        level.LostLevel();
    else
        level.LostLevelWithoutExtraMoves(Level::LossReason::NoPairLeft);
}

}  // namespace game
