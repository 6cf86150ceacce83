/*
 * Holds the board's cells and carries out taps and explosions on them. A tap finds its match, then
 * either fires a special item, merges several into a combo, or explodes a group of one colour.
 * These paths, apart from the merging, go through `ExplodeCell`, which empties one cell and, only
 * when given a group, also hits the cells around it. Points of a group gather in its `Score` and
 * are raised together at the end.
 */
#include "game/board/grid/MorvexGrid.h"

#include "engine/core/Clock.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/grid/MatchFinder.h"
#include "game/board/level/Level.h"
#include "game/board/level/ScoreManager.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"
#include "game/items/base/SpecialItem.h"
#include "game/items/cubes/SolidColorItem.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

/// Where a destroyed item goes: into the special item that its group makes, to its goal, to a collector, or nowhere.
void SendOff(Item& item, Cell& cell, const MatchGroup* group)
{
    Level& level = *cell.CurrentGrid->CurrentLevel;
    ItemType type = item.GetItemType();
    // A group that makes a special item takes precedence over collecting. The cast below needs
    // every member of such a group to be a `SolidColorItem`.
    if (group && group->CanGenerateSpecialItem) {
        level.DecreaseGoal(type, false);
        static_cast<SolidColorItem&>(item).MoveToSpecialItem(*group->ClickedCell);
        AudioManager::Play(AudioTag::ItemSpecialCreate, PlayMode::Frame);  // the more cubes, the fuller
    } else if (level.CanBeCollected(type) && item.CanBeCollectedWithAnimation()) {
        item.StartCollect();
    } else if (IsCube(type) && CollectorItemsController::Instance().CanBeCollected(item.GetMatchType())) {
        item.StartCollectToItem(&cell, false);
    } else {
        // Without an animation to collect it, the item is counted off the goal at once. The two
        // collecting branches above leave the goal alone here.
        if (level.CanBeCollected(type)) {
            item.CountOff();
            level.DecreaseGoal(type, false);
        }
        item.StartExplode();
    }
}

// Expects a cell that its old item has already left, as `ExplodeCell` clears it first.
void PutSpecialItem(Cell& cell, const MatchGroup& group)
{
    SpecialItem* special =
        ItemFactory::CreateSpecialItem(group.SpecialItemType, group.MatchType, cell.GetFrozenPosition(), &cell);
    if (!special) return;
    special->StartAnimations();
    cell.SetCurrentItem(special);
    CanCastShadowComponent::CastShadowIfPossible(cell);
    special->PlaySpecialItemCreationAnimation();
}

}  // namespace

// The cells must come column by column, from the bottom up, with none null; holes are cells whose
// `Exists` is false.
MorvexGrid::MorvexGrid(std::vector<Cell*> cells, int width, int height)
    : Width(width), Height(height), cells(std::move(cells))
{
    LogManager::Debug(LogTags::Grid, "Grid is ready w{0}xh{1}", Width, Height);
    // `this->` is needed: the parameter of the same name has been moved from.
    for (Cell* cell : this->cells) {
        cell->CurrentGrid = this;
        if (cell->Exists) existing.push_back(cell);
    }
    // Made after the sizes are set, since the finder reads them to size its marks.
    matchFinder = std::make_unique<MatchFinder>(*this);
}

// Defined here, where `MatchFinder` is a complete type and its owner can delete it.
MorvexGrid::~MorvexGrid() = default;

Cell* MorvexGrid::At(int x, int y) const
{
    // With a height of 9, the cell at (2, 3) is number 21.
    return x >= 0 && y >= 0 && x < Width && y < Height ? cells[x * Height + y] : nullptr;
}

Cell* MorvexGrid::GetCellWithDirection(const Cell* source, Direction direction) const
{
    // Indexed by the number of the direction, so the entries must keep the order of the enum. Up
    // adds to y, as rows count from the bottom.
    static constexpr struct {
        int x, y;
    } Steps[] = {{0, 0}, {0, 1}, {0, -1}, {-1, 1}, {-1, 0}, {-1, -1}, {1, 1}, {1, 0}, {1, -1}};
    if (!source || direction < Direction::Up || direction > Direction::RightDown) return nullptr;
    auto step = Steps[int(direction)];
    return At(source->X + step.x, source->Y + step.y);
}

Cell* MorvexGrid::CellOf(const Collider* collider) const
{
    Cell* cell = collider ? collider->GetObject().Get<Cell>() : nullptr;
    return cell && cell->Exists && cell->CurrentGrid == this ? cell : nullptr;
}

MatchGroup MorvexGrid::GetMatch(Cell* cell) const
{
    if (!cell || !cell->CurrentItem()) return {};
    return cell->CurrentItem()->IsSpecialItem() ? matchFinder->GetComboMatch(*cell)
                                                : matchFinder->GetSingleMatch(*cell);
}

void MorvexGrid::PopulateAllMatchesIntoList(std::vector<MatchGroup>& list) const
{
    matchFinder->PopulateAllMatches(list);
}

void MorvexGrid::UserPerfomedTouchOnCell(Cell* cell)
{
    if (!cell) return;
    if (Item* cellItem = cell->CellItem()) {
        cellItem->PlayWrongMove();
        return;
    }
    Item* item = cell->CurrentItem();
    if (!item) return;
    // An item that has already been hit in this frame does not react to the tap a second time.
    if (item->LatestExplode == Clock::Frame() || !item->CanBeTapped()) {
        item->PlayWrongMove();
        return;
    }
    MatchGroup group = GetMatch(cell);
    // A special item fires even when alone, while a cube needs at least one partner; a refused tap
    // costs no move.
    if (item->IsSpecialItem())
        FireSpecialItem(*cell, group);
    else if (group.CanMatchExplode)
        ExplodeGroup(*cell, group);
    else
        item->PlayWrongMove();
}

void MorvexGrid::FireSpecialItem(Cell& cell, MatchGroup& group)
{
    Level& level = *CurrentLevel;
    level.IncreaseMoveCount();
    if (cell.CurrentItem()->CanRaiseScore()) ScoreManager::RaiseScore(group.Score, cell.GetFrozenPosition());
    // Created while the specials are still in their cells, because the loop below takes them out.
    SpecialItem* combo =
        group.CanGenerateCombo ? ItemFactory::CreateComboItem(group, cell.GetFrozenPosition()) : nullptr;
    if (combo) {
        AudioManager::Play(AudioTag::ComboMerge, PlayMode::Frame);
        auto* score = dynamic_cast<IComboItem*>(combo);
        Tween lastFlight;
        for (Cell* joining : group.AllCells) {
            auto* special = static_cast<SpecialItem*>(joining->CurrentItem());
            if (!special) continue;
            if (score) score->AddScore(special->GetScore());
            joining->RemoveBubble();
            special->DisplayComboHint(false);
            joining->SetCurrentItem(nullptr);
            lastFlight = special->MoveToComboItem(cell);
        }
        // Only after the loop: the tapped cell is one of the group, so a combo put there earlier
        // would be taken for a joining item and removed.
        cell.SetCurrentItem(combo);
        level.Attempt->StartRoutine(combo->StartAutoExplode(lastFlight));
    } else {
        if (group.CanGenerateCombo) LogManager::Debug(LogTags::Grid, "Combo item is null");
        ExplodeCell(&cell);
    }
    level.JellyItemManager.Spread();
    level.ExplodeEnded();
    level.TouchOccured();
}

void MorvexGrid::ExplodeGroup(Cell& cell, MatchGroup& group)
{
    Level& level = *CurrentLevel;
    level.IncreaseMoveCount();
    // The tapped cell comes first, so the special item is already in place while the other members
    // explode.
    for (Cell* member : group.AllCells)
        ExplodeCell(member, &group);
    // Has to follow the loop, in which `ExplodeCell` adds the points of bubbles and hit neighbours
    // to the group.
    ScoreManager::RaiseScore(group.Score, cell.GetFrozenPosition(), group.MatchType);
    level.JellyItemManager.Spread();
    level.ExplodeEnded();
    level.TouchOccured();
}

// The order matters throughout: a cell item takes the hit alone, a held item is pulled out before
// its container is sent off, and the cell is emptied before anything new is put in. Returns
// whether something took the hit.
bool MorvexGrid::ExplodeCell(Cell* cell, MatchGroup* group, bool forceSameFrame)
{
    if (!cell) return false;
    if (cell->HasCellItem()) return cell->ExplodeCellItem();
    Item* item = cell->CurrentItem();
    MatchType color = item ? item->GetMatchType() : MatchType::None;
    if (!item || !item->TryExplode(forceSameFrame)) {
        cell->ShakeBubble();
        return false;
    }
    Item* subItem = item->ExtractSubItem();
    if (subItem) {
        // Straight and in its place, however its container swayed or was pushed.
        subItem->GetObject().SetParent(item->GetObject().Parent(), false);
        subItem->GetObject().SetLocalPosition(item->GetObject().LocalPosition());
    }
    CanCastShadowComponent::HideShadowIfPossible(*cell);
    CurrentLevel->CountExplodedItem();

    if (IsCube(item->GetItemType()) || item->IsSpecialItem())
        cell->RemoveBubble();
    else
        cell->ShakeBubble();
    // Read after `RemoveBubble`, which notes the frame that this score depends on.
    int bubbleScore = cell->GetBubbleScoreIfPossible();
    if (!group && item->CanRaiseScore())
        ScoreManager::RaiseScore(item->GetScore() + bubbleScore, item->GetObject().Position(), color);

    SendOff(*item, *cell, group);
    cell->SetCurrentItem(nullptr);

    if (group) {
        group->Score += bubbleScore;
        if (group->CanGenerateSpecialItem && cell == group->ClickedCell) PutSpecialItem(*cell, *group);
        // The neighbours explode without a group, so the hit goes no further than one cell.
        HitNeighbours(*cell, *group, color);
    }
    CreateSubItem(subItem, *cell);
    if (!group) CanCastShadowComponent::CastShadowIfPossible(*cell);
    return true;
}

void MorvexGrid::HitNeighbours(Cell& cell, MatchGroup& group, MatchType color)
{
    auto hit = [&](Cell& neighbour, Item& target) {
        // Kept through the explosion, which may take the item off the board, because it is still
        // asked for its score afterwards.
        Kept<Item> item(target);
        item->InformToBeExplodedByMatch(color);
        // Stops `ExplodeCell` from raising the points by itself; they go into the group's score
        // instead.
        item->PreventRaiseScore();
        ExplodeCell(&neighbour);
        // Gone means in neither layer. A cell item may still be referenced by its cell after it
        // has exploded, hence the look at `ReCycled`.
        bool left = neighbour.CurrentItem() != item.Get() && (neighbour.CellItem() != item.Get() || item->ReCycled);
        if (left || (item->CanGenerateScoreOnEachTryExplode() && item->CanGenerateScoreThisTurn()))
            group.Score += item->GetScore();
        item->AllowRaiseScore();
    };
    // Items first, cell items second: the other way round, an item whose cover has just been
    // destroyed would be hit by the same explosion. Members of the group are skipped, which also
    // spares the special item just made in the tapped cell.
    for (Cell* neighbour : cell.GetCachedNeigbours(false)) {
        Item* item = neighbour->CurrentItem();
        if (item && !neighbour->HasCellItem() && !group.Contains(neighbour) &&
            item->MasterItemExplode != Clock::Frame() && item->CanExplodeDueToExplodeInNeigbour(color))
            hit(*neighbour, *item);
    }
    for (Cell* neighbour : cell.GetCachedNeigbours(false)) {
        Item* item = neighbour->CellItem();
        if (item && !item->ReCycled && !group.Contains(neighbour) && item->CanExplodeDueToExplodeInNeigbour(color))
            hit(*neighbour, *item);
    }
}

void MorvexGrid::AdminClickTool(Item* item, Cell* cell)
{
    // A reference that can become empty, as the item may not survive. If it does, the reason is
    // reset so that later hits are not taken for the hammer's.
    Ref<Item> marked = item;
    if (marked) {
        marked->ToBeExplodedBy = ExplodeReason::Hammer;
        marked->InformToBeExplodedBySpecialItem(nullptr, Direction::None);
    }
    ExplodeCell(cell);
    if (marked) marked->ToBeExplodedBy = ExplodeReason::None;
}

void MorvexGrid::CreateSubItem(Item* subItem, Cell& cell)
{
    if (!subItem) return;
    // Set from the item's side; the cell's `CurrentItem` follows, as the two always agree.
    subItem->SetCurrentCell(&cell);
    subItem->OnSubItemCreated();
}

}  // namespace game
