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
        groups += group.CanMatchExplode;
        Item* start = group.ClickedCell->CurrentItem();
        canFire |= start && start->IsSpecialItem() && !group.ClickedCell->HasCellItem();
        combos += ShowHints(group);
    }
    if (level->IsWon() || level->IsCancelled() || !level->HasSettled()) return;
    if (groups == combos)
        HandleDeadBoard(*level, canFire);
    else if (level->MovesLeft() <= 0) {
        // Seen on two frames running: whatever the last move set off has shown itself by then.
        if (Clock::Frame() == lastLostCheck + 1) {
            isWatching = false;
            level->LostLevel();
        }
        lastLostCheck = Clock::Frame();
    }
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
    for (Cell* cell : level.CurrentGrid->WalkOnExistings())
        if (!cell->CanItemsFallInside()) return;
    isWatching = false;
    if (ShuffleManager::TryShuffle(*level.CurrentGrid)) return;
    if (!canFire)
        level.LostLevelWithoutExtraMoves(Level::LossReason::NoPairLeft);
    else if (level.MovesLeft() > 0)
        isWatching = true;  // the player may still fire a special item
    else
        level.LostLevel();
}

}  // namespace game
