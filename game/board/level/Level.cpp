#include "game/board/level/Level.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/controllers/BubbleController.h"
#include "game/board/falls/ItemGroup.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelTries.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"
#include "game/levelfile/TiledToItemType.h"
#include "game/playscreen/panel/MorvexTopPanel.h"
#include "game/playscreen/panel/SettingsPanel.h"

namespace game {

namespace {

constexpr int MovesThatCountAsTry = 5;

MorvexTopPanel* Panel()
{
    LevelBuilder* builder = LevelBuilder::InstanceOrNull();
    return builder ? builder->CurrentTopPanel.Get() : nullptr;
}

/// Those that have left the board leave the list, too. New ones may join while the others are told.
template <class Interface>
void Tell(std::vector<LifeRef<Item>>& listeners, auto tell)
{
    std::erase_if(listeners, [](const auto& item) { return !item || item->ReCycled; });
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

void Level::IncreaseMoveCount()
{
    if (StartTime == 0) StartTime = Clock::RealTime();
    ++MovesUserPerformed;
    ++TurnNo;
    if (MorvexTopPanel* panel = Panel()) panel->UpdateMovesLeft(MovesLeft());
    if (!userPlayedLevel && MovesUserPerformed >= MovesThatCountAsTry) {
        userPlayedLevel = true;
        LevelTries::IncreaseLevelTryCount();
    }
    if (MovesUserPerformed == MaximumMovesAllowed) {
        if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->DisableBottomPanel();
        BlockMoves();
    }
}

void Level::BlockMoves()
{
    endOfMoves.push_back(TapBlock::Take());
}

GroupId Level::GetIntervalCompletedGroups(const std::vector<GroupId>& groups)
{
    if (HasIntervalGroups)
        for (GroupId id : groups) {
            auto group = CurrentItemGroups.find(id);
            if (group != CurrentItemGroups.end() && group->second->IsIntervalCompleted(TotalExplodedItemCount))
                return id;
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
    if (Cancelled || IsCube(type)) return;
    for (const Goal& goal : Goals)
        if (goal.Type == type && goal.Count - ItemCounts[int(type)] - ToGoalToItemCounts[int(type)] <= 0)
            StopGenerationForItemType(type);
}

int Level::CanGenerateCount(ItemType type) const
{
    int count = -1;
    for (std::size_t slot = 0; slot < Goals.size(); ++slot)
        if (Goals[slot].Type == type) {
            MorvexTopPanel* panel = Panel();
            int flights = panel ? panel->GetActiveCollectAnimationsCount(int(slot)) : 0;
            count = Goals[slot].Count - flights - ItemCounts[int(type)];
        }
    return count;
}

bool Level::CanGenerateGoalItem(ItemType type) const
{
    const Goal* goal = GetGoalFromItemType(type);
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
    return !Cancelled && std::any_of(Goals.begin(), Goals.end(),
                                     [type](const Goal& goal) { return goal.Type == type && goal.Count > 0; });
}

bool Level::IsGoalsCompleted() const
{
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
    for (std::size_t slot = 0; slot < Goals.size(); ++slot) {
        if (Goals[slot].Type != type) continue;
        ++Goals[slot].Count;
        ++Goals[slot].TotalCount;
        lastGoalInFlight = {};  // one more is needed after all
        if (MorvexTopPanel* panel = Panel()) panel->UpdateGoalCount(int(slot), Goals[slot].Count, false);
    }
}

void Level::DecreaseGoal(ItemType type, bool flightCountsItself)
{
    for (std::size_t slot = 0; slot < Goals.size() && !Cancelled; ++slot) {
        Goal& goal = Goals[slot];
        if (goal.Type != type) continue;
        const Goal* soap = GetGoalFromItemType(ItemType::Soap);
        bool moreBubblesWillCome = type == ItemType::Bubble && soap && soap->Count != 0;
        goal.Decrease(1);
        StopRefillIfNeeded(type);
        if (MorvexTopPanel* panel = Panel()) {
            panel->UpdateGoalCount(int(slot), goal.Count, moreBubblesWillCome);
            if (!flightCountsItself) panel->IncreaseActiveCollectAnimationtCount(int(slot));
            panel->PlayGoalCollectHit(int(slot));
        }
    }
    bool complete = std::all_of(Goals.begin(), Goals.end(), [](const Goal& goal) { return goal.Count == 0; });
    if (complete && !LevelWon && !Cancelled) Win();
}

void Level::PreCheckDecreaseGoal(ItemType type)
{
    for (std::size_t slot = 0; slot < Goals.size(); ++slot) {
        const Goal& goal = Goals[slot];
        if (goal.Type != type) {
            if (goal.Count > 0) return;
            continue;
        }
        MorvexTopPanel* panel = Panel();
        int flights = panel ? panel->GetActiveCollectAnimationsCount(int(slot)) : 0;
        if (flights + 1 < goal.Count) return;
    }
    JellyItemManager.Disable();
    lastGoalInFlight = TapBlock::Take();
}

void Level::ExplodeEnded()
{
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
    index = (index + 1) % int(potionColors.size());
    return potionColors[index];
}

MatchType Level::GetRandomMatchType(int& index) const
{
    if (potionColors.empty()) return MatchType::None;
    index = Random::Range(0, int(potionColors.size()));
    return potionColors[index];
}

}  // namespace game
