/*
 * Stores a win in two steps, the first of them before the finale has paid. Prepare starts a fresh
 * result, Decide stores the life, level, gifts and stars in one transaction, and Complete counts
 * again and starts Finish, which stores the final score before it tells the listeners. The steps
 * share `result` and `isDecided`: when Decide could not store, StoreResult makes up for it first.
 */
#include "game/board/level/win/WinSettlement.h"

#include <algorithm>

#include "engine/core/Guarded.h"
#include "game/board/building/LevelTries.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelListener.h"
#include "game/core/database/Transaction.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/BoosterUnlocks.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/tasks/Task.h"
#include "game/shell/levelloader/LevelLoaderController.h"

namespace game {

namespace {

/// One a second, for a store that another program holds or a disk that is full.
constexpr int Tries = 60;

struct Gift {
    int Level;
    InventoryItemType Booster;
    int Count;
};
// A booster first met in level 10 comes with the win of level 9.
constexpr Gift ForTheNextLevel(InventoryItemType booster)
{
    return {FirstLevelWith(booster) - 1, booster, 4};
}
/// Boosters that come with the first ones unlocked.
constexpr Gift Gifts[] = {{6, InventoryItemType::Rocket, 3},
                          {6, InventoryItemType::Bomb, 3},
                          {6, InventoryItemType::DiscoBall, 3},
                          ForTheNextLevel(InventoryItemType::Hammer),
                          ForTheNextLevel(InventoryItemType::BoxingGlove),
                          ForTheNextLevel(InventoryItemType::Anvil),
                          ForTheNextLevel(InventoryItemType::Dice)};

/// Gives how many of the level's stars are in it: none when it was full, or isn't there yet.
int FillStarChest(const LevelResult& win)
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    // Leaves out what an earlier call has added: with 2 new stars Decide adds 2, and with 3 at the
    // end StoreResult adds 1.
    int earned = win.NewStars() - win.StarsForChest;
    bool opened = LevelHelper::Instance().GetHighestLevelUserWon() > WinSettlement::StarChestAfterLevel;
    // A chest that took some of this win's stars takes the rest too, even if the first ones filled
    // it.
    bool hasRoom =
        win.StarsForChest > 0 || inventory.GetItemAmount(InventoryItemType::Stars) < WinSettlement::StarChestSize;
    if (!opened || !hasRoom || earned <= 0 || win.IsLevelTest) return win.StarsForChest;
    inventory.AddItemAmount(InventoryItemType::Stars, earned, Sync::WithNext);
    return win.StarsForChest + earned;
}

}  // namespace

void WinSettlement::Prepare(const Level& level)
{
    result = {level.LevelNo, LevelBuilder::LastLevel.IsClLevel, LevelLoaderController::IsLevelTest()};
    NoteProgress();
}

// Must run before the level is saved, or the new score and stars would be read as the former ones.
void WinSettlement::NoteProgress()
{
    LevelHelper& levels = LevelHelper::Instance();
    LevelEntity former = levels.GetLevelEntity(result.LevelNo);
    result.FormerScore = former.Score;
    result.FormerStars = former.Stars;
    result.FormerHighest = levels.GetHighestLevelUserWon();
}

void WinSettlement::Count(const Level& level)
{
    result.Score = level.Score();
    // Reaching a threshold exactly is enough: 2000 points against 1000, 2000 and 3000 give 2
    // stars.
    result.Stars = int(std::ranges::count_if(level.Stars, [&](int threshold) { return level.Score() >= threshold; }));
}

void WinSettlement::Decide(const Level& level)
{
    Count(level);
    // Read once and kept, so a later try of StoreDecision goes by the same answer.
    hasCostLife = LifeStatusHelper::Instance().IsLifeAtStake();
    Guarded("storing a won level", [this] { StoreDecision(); });
}

void WinSettlement::StoreDecision()
{
    Transaction transaction;
    NoteProgress();
    if (hasCostLife) LifeStatusHelper::Instance().IncreaseLife(Sync::WithNext);
    LevelTries::ResetLevelTryCount();
    if (result.MovesOn())
        LevelHelper::Instance().SaveOrUpdateLevel(result.LevelNo, std::max(1, result.Score), result.Stars);
    if (!result.IsClLevel && !result.IsLevelTest) GiveGifts();
    int inChest = FillStarChest(result);
    // The listeners hear of it while the transaction is open; if the commit then fails, the next
    // try tells them again.
    LevelListeners.Tell(&ILevelListener::LevelWon, result);
    transaction.Commit();
    // Set only after the commit: after a failure the next try must find the old count and add the
    // same stars again.
    result.StarsForChest = inChest;
    isDecided = true;
    FocusListener::ResetGamePlayCrash();
}

void WinSettlement::GiveGifts()
{
    // A second try would otherwise list the gifts twice.
    result.Gifts.clear();
    for (const Gift& gift : Gifts) {
        if (gift.Level != result.LevelNo) continue;
        InventoryHelper::Instance().AddItemAmount(gift.Booster, gift.Count, Sync::WithNext);
        result.Gifts.push_back(gift.Booster);
    }
}

void WinSettlement::Complete(const Level& level)
{
    Count(level);
    LogManager::Debug(LogTags::WinDialog, "Won Level:{0} Score:{1} Stars:{2} Name:{3}", result.LevelNo, result.Score,
                      result.Stars, level.Name);
    if (result.IsClLevel || result.MovesOn()) LevelBuilder::LastLevel.Won(result.Stars);
    LevelEndRecord record = LevelEndRecord::Of(level, result.Stars);
    // Level 5 played again with 30 as the former highest gives 31; a level without a former score
    // gives its own number.
    record.LevelMax = result.FormerScore > 0 ? result.FormerHighest + 1 : result.LevelNo;
    Task(Finish(*this, std::move(record)), true, LifeTime::App);
}

// Works on its own copy, so it may outlive the settlement; stars added here are counted in the
// copy, which the listeners get.
Routine WinSettlement::Finish(WinSettlement win, LevelEndRecord record)
{
    // At most 60 tries with 59 waits between them. The listeners are told even when the last try
    // fails.
    for (int tries = 1; !Guarded("storing the result of a level", [&] { win.StoreResult(); }) && tries < Tries; ++tries)
        co_await RealSeconds{1};
    LevelListeners.Tell(&ILevelListener::LevelCompleted, win.result);
    LevelListeners.Tell(&ILevelListener::LevelEnded, record);
}

void WinSettlement::StoreResult()
{
    // Once this has committed, `isDecided` keeps further tries from giving the life and the gifts
    // again.
    if (!isDecided) StoreDecision();
    if (result.IsLevelTest) return;
    Transaction transaction;
    if (result.MovesOn())
        LevelHelper::Instance().SaveOrUpdateLevel(result.LevelNo, std::max(1, result.Score), result.Stars);
    int inChest = FillStarChest(result);
    transaction.Commit();
    result.StarsForChest = inChest;
}

}  // namespace game
