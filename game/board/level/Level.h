#pragma once
#include <array>
#include <deque>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/board/grid/MorvexGrid.h"
#include "game/board/input/AbstractTapListener.h"
#include "game/board/level/Attempt.h"
#include "game/board/level/Goal.h"
#include "game/board/turn/JellyManager.h"
#include "game/core/Hold.h"
#include "game/levelfile/ItemDescription.h"
#include "game/levelfile/LevelMetaData.h"

namespace game {

class ItemGroup;
class WinAnimation;

/// Told after every turn, with the moves left.
struct IExplodeAware {
    virtual ~IExplodeAware() = default;
    virtual void ExplosionOccured(int movesLeft) = 0;
};
/// Told after every tap that made a move.
struct ITouchAware {
    virtual ~ITouchAware() = default;
    virtual void TouchOccured() = 0;
};

/// Rules and score sheet of one attempt at a level: moves, goals, counts, spawn groups, and how it ends.
class Level {
public:
    /// Its routines belong to the attempt, which ends before the level does.
    static constexpr bool OutlivesRoutines = true;

    Level();
    ~Level();

    // Filled by the builder.
    int LevelNo = 0;
    std::string Name;
    std::string GameId;           ///< unique for each attempt
    int MaximumMovesAllowed = 0;  ///< grows with every offer of extra moves taken
    int LevelMoves = 0;           ///< of the level file alone
    std::vector<int> Stars;
    std::vector<Goal> Goals;
    std::map<GroupId, std::unique_ptr<ItemGroup>> CurrentItemGroups;
    bool HasIntervalGroups = false;
    std::map<int, std::deque<ItemDescription>> PreDefinedFills;  ///< by column, the next one first
    bool IsPredefinedLevel = false;
    bool HasWonBefore = false;
    std::unique_ptr<MorvexGrid> CurrentGrid;
    Ref<game::Attempt> Attempt;

    // Moves and turns.
    int MovesUserPerformed = 0;
    int MovesLeft() const { return MaximumMovesAllowed - MovesUserPerformed; }
    int TurnNo = 0;        ///< taps and boosters
    double StartTime = 0;  ///< real time of the first move
    void IncreaseMoveCount();
    void IncreaseTurnNo() { ++TurnNo; }

    // What is on the board, counted once on and once off, by whatever road a piece leaves.
    std::array<int, ItemTypeCount> ItemCounts{};
    std::array<int, ItemTypeCount> ToGoalToItemCounts{};  ///< flying to their goal
    void IncreaseItemCountOnGrid(ItemType type) { ++ItemCounts[int(type)]; }
    void DecreaseItemCountOnGrid(ItemType type) { --ItemCounts[int(type)]; }
    int TotalExplodedItemCount = 0;

    // Refill.
    GroupId GetIntervalCompletedGroups(const std::vector<GroupId>& groups);
    Item* GetItemByGroupId(GroupId group);
    void StopGenerationForItemType(ItemType type);
    void StopRefillIfNeeded(ItemType type);
    /// -1 when no goal has the type.
    int CanGenerateCount(ItemType type) const;
    bool CanGenerateGoalItem(ItemType type) const;
    int LeftBubbleCount() const;

    // Goals.
    Goal* GetGoalFromItemType(ItemType type);
    const Goal* GetGoalFromItemType(ItemType type) const;
    bool CanBeCollected(ItemType type) const;
    bool IsGoalsCompleted() const;
    bool IsGoalCompleted(ItemType type) const;
    void IncreaseGoal(ItemType type);
    /// `collectCOunterIsManagedByCaller`: a flight to the goal's slot has landed and counts itself.
    void DecreaseGoal(ItemType type, bool collectCOunterIsManagedByCaller);
    /// An item starts on its way to its goal: after the last one needed, no further move can be made.
    void PreCheckDecreaseGoal(ItemType type);
    /// One that will not arrive: the player may move again.
    void FlightToGoalLost() { lastGoalInFlight = {}; }

    // The end of a turn.
    std::vector<LifeRef<Item>> ExplodeAwareItem, TouchAwareItem;
    void ExplodeEnded();
    void TouchOccured();
    JellyManager JellyItemManager{*this};

    // Colours.
    std::set<MatchType> MatchTypes;  ///< of the cubes made so far
    /// Without any: those of the cubes in the spawn groups.
    void ParsePotionData(const std::vector<int>& colors, const std::vector<GroupMetaData>& groups);
    int GetPotionMatchTypeIndex(MatchType color) const;
    MatchType GetNextMatchType(int& index) const;
    MatchType GetRandomMatchType(int& index) const;

    // The end of the level.
    bool LevelWon = false;
    bool LevelLost = false;  ///< without another offer of moves
    int MovesLeftBeforeWin = 0;
    bool Cancelled = false;  ///< the player quit
    bool CanBeSkipped = false;
    Ref<WinAnimation> CurrentWinAnimation;
    int EgoDialogIndex = 0;  ///< offers of extra moves shown
    static inline int ExtraMoveCountABValue = 5;
    static constexpr int SkipRocketScore = 2300;
    static constexpr float TapToSkipDelay = 1;
    /// Won and shown, or lost without another offer.
    bool IsOver() const { return ended || LevelLost; }
    /// The win waits for items that are still finishing.
    Hold BlockWin() { return winBlocks.Take(); }
    void SkipWinAnimations();
    void ContinueWinAfterMovesLeft();
    void ShowWinDialog();
    void LostLevel();
    void LostLevelWithoutExtraMoves();
    /// The player gives the level up.
    void Quit();
    void ContinueLevelAfterDelay(float delay);
    void ContinueLevelAfterDelayEx(float delay);  ///< after a video: 3 moves

private:
    void Win();
    void Lose(int result);
    void BlockMoves();
    Routine WaitForFallingItems();
    Routine ShowEgo();
    Routine ContinueAfter(float delay, int extraMoves);
    void StartWinAnimation();

    std::vector<MatchType> potionColors;
    bool userPlayedLevel = false;
    bool ended = false;  // the win dialog was shown
    HoldCount winBlocks;
    /// While what is still needed is on its way to the goals.
    TapBlock lastGoalInFlight;
    /// Taken when no further move may be made: by the last move, the win, a loss.
    std::vector<TapBlock> endOfMoves;
};

}  // namespace game
