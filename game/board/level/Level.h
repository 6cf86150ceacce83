#pragma once
#include <array>
#include <deque>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Signal.h"
#include "game/board/grid/MorvexGrid.h"
#include "game/board/input/AbstractTapListener.h"
#include "game/board/level/Attempt.h"
#include "game/board/level/Goal.h"
#include "game/board/level/win/WinSettlement.h"
#include "game/board/turn/JellyManager.h"
#include "game/core/Hold.h"
#include "game/core/PerStart.h"
#include "game/levelfile/LevelMetaData.h"
#include "game/levelfile/rules/ItemDescription.h"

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
    bool IsTrial = false;         ///< not the game's own level of that number: it teaches nothing
    int MovesGiven = 0;           ///< before any offer
    std::vector<int> Stars;
    std::vector<Goal> Goals;
    std::map<GroupId, std::unique_ptr<ItemGroup>> CurrentItemGroups;
    bool HasIntervalGroups = false;
    std::map<int, std::deque<ItemDescription>> PreDefinedFills;  ///< by column, the next one first
    bool IsPredefinedLevel = false;
    std::unique_ptr<MorvexGrid> CurrentGrid;
    Ref<game::Attempt> Attempt;
    /// Everything above is filled.
    void Start();

    // Moves and turns.
    int MovesMade() const { return movesMade; }
    int MovesLeft() const { return MaximumMovesAllowed - movesMade; }
    /// Taps and boosters.
    int TurnNo() const { return turnNo; }
    /// Real time of the first move; 0 before it.
    double StartTime() const { return startTime; }
    void IncreaseMoveCount();
    void IncreaseTurnNo() { ++turnNo; }

    int Score() const { return score; }
    void AddScore(int points);

    // What a screen shows. The game is the same whoever listens.
    engine::Signal<int> MovesChanged;  ///< moves left
    engine::Signal<int> ScoreChanged;
    engine::Signal<int> GoalChanged;   ///< index of the goal: its count, or what is on its way to it
    engine::Signal<int> GoalHit;       ///< index of the goal: something has arrived
    engine::Signal<bool> PlayBlocked;  ///< no further move and no booster (true); the player may act again

    // What is on the board, counted once on and once off, by whatever road a piece leaves.
    std::array<int, ItemTypeCount> ItemCounts{};
    std::array<int, ItemTypeCount> ToGoalToItemCounts{};  ///< flying to their goal
    void IncreaseItemCountOnGrid(ItemType type) { ++ItemCounts[int(type)]; }
    void DecreaseItemCountOnGrid(ItemType type) { --ItemCounts[int(type)]; }
    void CountExplodedItem() { ++explodedItems; }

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
    /// `flightLanded`: the piece flew to the goal's slot, and no longer counts as on its way.
    void DecreaseGoal(ItemType type, bool flightLanded);
    /// An item starts on its way to its goal: after the last one needed, no further move can be made.
    void PreCheckDecreaseGoal(ItemType type);
    /// A flight to the goal takes off, and is counted until it lands.
    void IncreaseActiveCollectAnimationtCount(ItemType type);
    int GetActiveCollectAnimationsCount(ItemType type) const { return flights[int(type)]; }
    /// Ended on its way.
    void DropCollectAnimation(ItemType type);
    /// One that will not arrive: the player may move again.
    void FlightToGoalLost() { lastGoalInFlight = {}; }
    /// Its count may grow again: soap still makes bubbles.
    bool MayGrow(const Goal& goal) const;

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

    /// For a piece that acts by itself once nothing moves any more: until it has done so, nothing is judged.
    Hold ActLater() { return actionsDue.Take(); }
    bool IsActionDue() const { return bool(actionsDue); }
    /// Nothing moves, and nothing will by itself.
    bool HasSettled() const;

    // The end of the level.
    enum class LossReason { None, OutOfMoves, NoPairLeft, GivenUp };
    /// Decided and stored; the finale may still be to come.
    bool IsWon() const { return won; }
    LossReason Loss() const { return loss; }
    bool IsCancelled() const { return cancelled; }
    int MovesLeftBeforeWin() const { return movesLeftBeforeWin; }
    /// How many times extra moves were offered.
    int OffersShown() const { return offersShown; }
    static inline PerStart<int> ExtraMoveCountABValue = 5;
    static constexpr int SkipRocketScore = 2300;
    /// Won with the finale, or lost without another offer.
    bool IsOver() const { return ended || IsLost(); }
    bool IsLost() const { return loss != LossReason::None; }
    const LevelResult& Result() const { return settlement.Result(); }
    bool HasWonBefore() const { return Result().FormerScore > 0; }
    /// The win waits for items that are still finishing.
    Hold BlockWin() { return winBlocks.Take(); }
    void SkipWinAnimations();
    /// Of a won level: pays at once what a skip would.
    void EndFinale();
    void LostLevel();
    void LostLevelWithoutExtraMoves(LossReason reason = LossReason::OutOfMoves);
    /// Gives the level up. One that is won stays won: only its finale ends.
    void Quit();
    void ContinueLevelAfterDelay(float delay);
    void ContinueLevelAfterDelayEx(float delay);  ///< after a video: 3 moves

private:
    void BlockMoves();
    void TellGoal(ItemType type, engine::Signal<int>& signal);
    Routine ShowGoals();
    void Win();
    Routine WaitForFallingItems();
    bool IsSomethingToFire() const;
    void EndWin();
    void ShowWinDialog();
    Routine ShowEgo();
    Routine ContinueAfter(float delay, int extraMoves);

    std::array<int, ItemTypeCount> flights{};
    std::vector<MatchType> potionColors;
    int movesMade = 0, turnNo = 0, score = 0, explodedItems = 0, offersShown = 0, movesLeftBeforeWin = 0;
    double startTime = 0;
    bool userPlayedLevel = false, won = false, cancelled = false, canBeSkipped = false;
    LossReason loss = LossReason::None;
    Ref<WinAnimation> winAnimation;
    WinSettlement settlement;
    Run finale;          // from the last goal to the last point
    bool ended = false;  // with it
    HoldCount winBlocks, actionsDue;
    /// While what is still needed is on its way to the goals.
    TapBlock lastGoalInFlight;
    /// Taken when no further move may be made: by the last move, the win, a loss.
    std::vector<TapBlock> endOfMoves;
};

}  // namespace game
