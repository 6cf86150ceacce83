/*
 * Keeps the score sheet of one attempt and steers it to its end. Moves raise a count and block
 * taps at the limit; pieces that arrive lower the goal counts, and the last one needed starts the
 * win. The finale then waits for the board to settle, fires what is left and completes the
 * settlement, while running out of moves first leads to an offer that can reopen play. Refill
 * questions weigh a goal against pieces on the board and on their way. Waiting steps run as
 * routines of the attempt, so that object must exist before Start.
 */
#include "game/board/level/Level.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/building/LevelTries.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/board/controllers/BubbleController.h"
#include "game/board/falls/FallManager.h"
#include "game/board/falls/ItemGroup.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/LevelScreen.h"
#include "game/board/level/win/WinAnimation.h"
#include "game/board/watch/HintManager.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace game {

namespace {

constexpr int MovesThatCountAsTry = 5;
constexpr int ExtraMovesForVideo = 3;

/// Those that have left the board leave the list, too. New ones may join while the others are told.
template <class Interface>
void Tell(std::vector<LifeRef<Item>>& listeners, auto tell)
{
    std::erase_if(listeners, [](const auto& item) { return !item || item->ReCycled; });
    // Goes by index and rereads the size, since a listener that adds another may make the vector
    // reallocate; the newcomer is reached in the same round.
    for (std::size_t i = 0; i < listeners.size(); ++i)
        if (Item* item = listeners[i].Get(); item && !item->ReCycled && item->GetObject().IsActive())
            if (auto* aware = dynamic_cast<Interface*>(item)) tell(*aware);
}

}  // namespace

std::string Goal::ToString() const
{
    return Format("[Goal: Type={0}, Count={1}]", NameOf(Type), Count);
}

Level::Level() = default;
Level::~Level() = default;

void Level::Start()
{
    settlement.Prepare(*this);
    Attempt->StartRoutine(ShowGoals());
}

Routine Level::ShowGoals()
{
    co_await LevelBuilder::Instance().Screen().ShowGoals();
    SpecialPlacement::PopulateSelectedPreLevelItems(*this, LevelBuilder::Instance().Screen().CellsOfLesson(),
                                                    GameLinks::IsTutorialActive());
}

void Level::IncreaseMoveCount()
{
    if (startTime == 0) startTime = Clock::RealTime();
    ++movesMade;
    ++turnNo;
    MovesChanged(MovesLeft());
    // Counts a try once per attempt, at the fifth move; a level won before that is not counted
    // here.
    if (!userPlayedLevel && !won && movesMade >= MovesThatCountAsTry) {
        userPlayedLevel = true;
        LevelTries::IncreaseLevelTryCount();
    }
    // Equality makes this fire once per limit: with 30 moves at the 30th, and after an offer of 5
    // again at the 35th.
    if (movesMade == MaximumMovesAllowed) BlockMoves();
}

void Level::BlockMoves()
{
    // Blocks pile up, for the last move and the loss may both take one; ContinueAfter releases
    // them together.
    endOfMoves.push_back(TapBlock::Take());
    PlayBlocked(true);
}

void Level::AddScore(int points)
{
    score += points;
    ScoreChanged(score);
}

GroupId Level::GetIntervalCompletedGroups(const std::vector<GroupId>& groups)
{
    if (HasIntervalGroups)
        for (GroupId id : groups) {
            auto group = CurrentItemGroups.find(id);
            // The first completed group in the caller's order wins. Completion is measured by the
            // number of items exploded so far.
            if (group != CurrentItemGroups.end() && group->second->IsIntervalCompleted(explodedItems)) return id;
        }
    return GroupId::None;
}

Item* Level::GetItemByGroupId(GroupId id)
{
    auto group = CurrentItemGroups.find(id);
    if (id == GroupId::None || group == CurrentItemGroups.end()) return nullptr;
    ItemDescription description = group->second->GetItemDescription(*this);
    return description.Ready ? ItemFactory::CreateItem(description) : nullptr;
}

void Level::StopGenerationForItemType(ItemType type)
{
    for (auto& [id, group] : CurrentItemGroups)
        group->StopItemGeneration(type);
}

void Level::StopRefillIfNeeded(ItemType type)
{
    if (cancelled || IsCube(type)) return;
    for (const Goal& goal : Goals)
        if (goal.Type == type && goal.Count - ItemCounts[int(type)] - ToGoalToItemCounts[int(type)] <= 0)
            StopGenerationForItemType(type);
}

int Level::CanGenerateCount(ItemType type) const
{
    int count = -1;
    // With 10 needed, 2 in flight and 5 on the board, 3 more may come.
    for (const Goal& goal : Goals)
        if (goal.Type == type) count = goal.Count - flights[int(type)] - ItemCounts[int(type)];
    return count;
}

bool Level::CanGenerateGoalItem(ItemType type) const
{
    const Goal* goal = GetGoalFromItemType(type);
    // A type without a goal is not limited.
    return !goal || goal->Count - ItemCounts[int(type)] - ToGoalToItemCounts[int(type)] >= 1;
}

int Level::LeftBubbleCount() const
{
    const Goal* goal = GetGoalFromItemType(ItemType::Bubble);
    return goal ? goal->TotalCount - BubbleController::Instance().BubbleCount() : 0;
}

const Goal* Level::GetGoalFromItemType(ItemType type) const
{
    auto goal = std::find_if(Goals.begin(), Goals.end(), [type](const Goal& other) { return other.Type == type; });
    return goal == Goals.end() ? nullptr : &*goal;
}

Goal* Level::GetGoalFromItemType(ItemType type)
{
    return const_cast<Goal*>(std::as_const(*this).GetGoalFromItemType(type));
}

bool Level::CanBeCollected(ItemType type) const
{
    return !cancelled && std::any_of(Goals.begin(), Goals.end(),
                                     [type](const Goal& goal) { return goal.Type == type && goal.Count > 0; });
}

bool Level::IsGoalsCompleted() const
{
    // Counts pieces on their way as arrived, so this can be true before the win, for which
    // DecreaseGoal wants every count at 0.
    return std::all_of(Goals.begin(), Goals.end(),
                       [this](const Goal& goal) { return goal.Count - ToGoalToItemCounts[int(goal.Type)] < 1; });
}

bool Level::IsGoalCompleted(ItemType type) const
{
    return std::none_of(Goals.begin(), Goals.end(), [this, type](const Goal& goal) {
        return goal.Type == type && goal.Count - ToGoalToItemCounts[int(type)] > 0;
    });
}

void Level::IncreaseGoal(ItemType type)
{
    for (Goal& goal : Goals) {
        if (goal.Type != type) continue;
        ++goal.Count;
        ++goal.TotalCount;
        lastGoalInFlight = {};  // one more is needed after all
    }
    TellGoal(type, GoalChanged);
}

void Level::TellGoal(ItemType type, Signal<int>& signal)
{
    for (std::size_t i = 0; i < Goals.size(); ++i)
        if (Goals[i].Type == type) signal(int(i));
}

void Level::IncreaseActiveCollectAnimationtCount(ItemType type)
{
    // Each call must be matched by one landing, through DecreaseGoal with flightLanded, or one
    // DropCollectAnimation; otherwise PreCheckDecreaseGoal reckons with flights that no longer
    // exist.
    ++flights[int(type)];
}

void Level::DropCollectAnimation(ItemType type)
{
    --flights[int(type)];
    TellGoal(type, GoalChanged);
}

bool Level::MayGrow(const Goal& goal) const
{
    const Goal* soap = GetGoalFromItemType(ItemType::Soap);
    return goal.Type == ItemType::Bubble && soap && soap->Count != 0;
}

void Level::DecreaseGoal(ItemType type, bool flightLanded)
{
    // Comes before the test for a cancelled level, so the flight count stays right even when the
    // goal no longer changes.
    if (flightLanded) --flights[int(type)];
    if (cancelled) return;
    for (Goal& goal : Goals)
        if (goal.Type == type) goal.Decrease(1);
    StopRefillIfNeeded(type);
    TellGoal(type, GoalChanged);
    TellGoal(type, GoalHit);
    bool complete = std::all_of(Goals.begin(), Goals.end(), [](const Goal& goal) { return goal.Count == 0; });
    // Later arrivals find the counts still at 0, so without the test of won they would start a
    // second finale.
    if (complete && !won) Win();
}

void Level::PreCheckDecreaseGoal(ItemType type)
{
    for (const Goal& goal : Goals) {
        if (goal.Type != type) {
            if (goal.Count > 0) return;
            continue;
        }
        // The 1 is the item now setting off, not yet in flights. With 3 needed and 2 flying, 2 + 1
        // is enough and the taps are blocked; with 1 flying play goes on. Any other goal still
        // open ends the check earlier.
        if (flights[int(type)] + 1 < goal.Count) return;
    }
    JellyItemManager.Disable();
    lastGoalInFlight = TapBlock::Take();
}

void Level::ExplodeEnded()
{
    // While special items act the turn is not over, so nobody is told yet.
    if (JellyItemManager.AreThereSpecialItemsInAction()) return;
    LogManager::Debug(LogTags::Level, "Turn ended {0}", MovesLeft());
    Tell<IExplodeAware>(ExplodeAwareItem, [this](auto& aware) { aware.ExplosionOccured(MovesLeft()); });
}

void Level::TouchOccured()
{
    Tell<ITouchAware>(TouchAwareItem, [](auto& aware) { aware.TouchOccured(); });
}

void Level::ParsePotionData(const std::vector<int>& colors, const std::vector<GroupMetaData>& groups)
{
    potionColors.clear();
    for (int color : colors)
        if (color != -1) potionColors.push_back(AsMatchType(color));
    // Tests the given list, not the result: a list of nothing but -1 leaves no colours and does
    // not fall back on the spawn groups.
    if (!colors.empty()) return;
    for (const GroupMetaData& group : groups)
        for (const TiledObjectMetaData& item : group.Items) {
            MatchType color = TiledToItemType::AsMatchType(TiledToItemType::AsItemType(TiledEditorId(item.Id)));
            if (color != MatchType::None && GetPotionMatchTypeIndex(color) < 0) potionColors.push_back(color);
        }
}

int Level::GetPotionMatchTypeIndex(MatchType color) const
{
    auto found = std::find(potionColors.begin(), potionColors.end(), color);
    return found == potionColors.end() ? -1 : int(found - potionColors.begin());
}

MatchType Level::GetNextMatchType(int& index) const
{
    if (potionColors.empty()) return MatchType::None;
    // Wraps round: with 3 colours, index 2 leads to 0, and a start at -1 gives the first.
    index = (index + 1) % int(potionColors.size());
    return potionColors[index];
}

MatchType Level::GetRandomMatchType(int& index) const
{
    if (potionColors.empty()) return MatchType::None;
    index = Random::Range(0, int(potionColors.size()));
    return potionColors[index];
}

bool Level::HasSettled() const
{
    return FallManager::IsAtRest() && !IsActionDue();
}

void Level::Win()
{
    won = true;
    JellyItemManager.Disable();
    // Noted before the finale, because EndFinale works out from it what is still to be paid.
    movesLeftBeforeWin = MovesLeft();
    BlockMoves();
    settlement.Decide(*this);
    HintManager& hints = HintManager::Instance();
    hints.DisableHints();
    hints.StopSpecialItemMarks();
    finale = Attempt->StartRoutine(WaitForFallingItems());
}

Routine Level::WaitForFallingItems()
{
    co_await NextFrame{};
    // Items that hold the win are waited for here; the second wait below looks only at whether the
    // board has settled.
    co_await Until{[this] { return !winBlocks && HasSettled(); }};
    co_await Seconds{0.5};
    co_await Until{[this] { return HasSettled(); }};  // what acted last may have made others fall
    // With no special item on the board and no move left, the dialog follows at once and there is
    // nothing to skip.
    if (IsSomethingToFire()) {
        canBeSkipped = true;
        co_await LevelBuilder::Instance().Screen().ShowWinLogo();
        winAnimation = Attempt->GetObject().Add<WinAnimation>();
        co_await winAnimation->StartMovesLeft(this);
    }
    EndWin();
    ShowWinDialog();
}

bool Level::IsSomethingToFire() const
{
    for (ItemType special : {ItemType::Bomb, ItemType::DiscoBall, ItemType::Rocket})
        if (ItemCounts[int(special)] > 0) return true;
    return MovesLeft() > 0;
}

void Level::EndWin()
{
    // The finale and a skip both end here, and the exchange lets only the first complete the
    // settlement.
    if (!std::exchange(ended, true)) settlement.Complete(*this);
}

void Level::EndFinale()
{
    if (ended) return;
    // Stopped first, so that the routine cannot go on to show the dialog itself.
    finale.Stop();
    int paid = winAnimation ? winAnimation->SkipAnimations() : 0;
    // Pays for the moves the animation has not reached: 6 left and 2 paid give 4 * 2300 = 9200. It
    // precedes EndWin, so the settlement is completed with these points in the score.
    AddScore(std::max(0, movesLeftBeforeWin - paid) * SkipRocketScore);
    EndWin();
}

void Level::SkipWinAnimations()
{
    if (!canBeSkipped || ended) return;
    EndFinale();
    ShowWinDialog();
}

void Level::ShowWinDialog()
{
    LevelBuilder::Instance().Screen().ShowWin(settlement.Result());
}

void Level::LostLevel()
{
    Clock::SetTimeScale(1);
    BlockMoves();
    LevelBuilder::Instance().Screen().ShowOutOfMoves();
    Attempt->StartRoutine(ShowEgo());
}

Routine Level::ShowEgo()
{
    co_await Seconds{1};
    // Raised before the call, so the first offer is number 1. If the screen makes no offer, the
    // loss is final.
    ++offersShown;
    if (!LevelBuilder::Instance().Screen().OfferMoves(offersShown)) LostLevelWithoutExtraMoves();
}

void Level::LostLevelWithoutExtraMoves(LossReason reason)
{
    // Set before the listeners are told, so IsLost and Loss already answer correctly when they
    // ask.
    loss = reason;
    LevelBuilder::LastLevel.Lost();
    SpecialPlacement::PreLevelItems.clear();
    FocusListener::ResetGamePlayCrash();
    LevelListeners.Tell(&ILevelListener::LevelLost, *this);
    LevelListeners.Tell(
        &ILevelListener::LevelEnded,
        LevelEndRecord::Of(*this, reason == LossReason::GivenUp ? LevelEndRecord::Quit : LevelEndRecord::Lost));
    LevelBuilder::Instance().Screen().ShowLoss();
}

void Level::Quit()
{
    if (won) {
        EndFinale();
        LevelBuilder::Instance().Screen().Leave();
    } else {
        // Set first: from here on, pieces still landing change no goal and cannot turn the loss
        // into a win.
        cancelled = true;
        LostLevelWithoutExtraMoves(LossReason::GivenUp);
    }
}

void Level::ContinueLevelAfterDelay(float delay)
{
    Attempt->StartRoutine(ContinueAfter(delay, ExtraMoveCountABValue));
}

void Level::ContinueLevelAfterDelayEx(float delay)
{
    Attempt->StartRoutine(ContinueAfter(delay, ExtraMovesForVideo));
}

Routine Level::ContinueAfter(float delay, int extraMoves)
{
    co_await Seconds{delay};
    endOfMoves.clear();  // the last move's block and the offer's
    lastGoalInFlight = {};
    // Raised before the signal, so its listeners get the new number: 30 made of 30 becomes 30 of
    // 35, which is 5 left.
    MaximumMovesAllowed += extraMoves;
    MovesChanged(MovesLeft());
    PlayBlocked(false);
    HintManager::Instance().EnableHints();
    SpecialPlacement::PopulateEgoItems(*this);
}

}  // namespace game
