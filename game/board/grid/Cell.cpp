/*
 * Keeps the layers of one square in step: the item, the cell item above it, the bubble, and a
 * reservation that blocks falls until a thrown item lands. Hits reach the cell item or the bubble
 * here, while the grid decides which cells are hit. For refills, the builder registers group ids
 * with their ratios, and `CreateRefillItem` later asks the level for an item from one of them. A
 * single tween, `squash`, serves the landing item and the bubble alike, so whoever starts a new
 * one kills the old one first.
 */
#include "game/board/grid/Cell.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/controllers/BubbleController.h"
#include "game/board/falls/ItemGroup.h"
#include "game/board/falls/Statistics.h"
#include "game/board/grid/MorvexGrid.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/core/identity/Constants.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

Item* Cell::CurrentItem() const
{
    return currentItem.Get();
}
Item* Cell::CellItem() const
{
    return cellItem.Get();
}

// The field changes before either item is told, so a call back into this method with the same item
// ends at the comparison. The old item is cleared only if it still points here; one that has
// already moved on keeps its new cell.
void Cell::SetCurrentItem(Item* item)
{
    Item* old = currentItem.Get();
    if (old == item) return;
    currentItem = item;
    if (old && old->CurrentCell() == this) old->SetCurrentCell(nullptr);
    if (item) item->SetCurrentCell(this);
}

bool Cell::HasItem() const
{
    Item* item = CurrentItem();
    return item && !item->ReCycled;
}

Item* Cell::FindItem(ItemType type) const
{
    Item* item = HasItem() ? CurrentItem() : nullptr;
    // Walks inwards from the outer item through what each one holds, and ends with null when none
    // is of that kind.
    while (item && item->GetItemType() != type)
        item = item->GetSubItem();
    return item;
}

// An empty cell answers true, as nothing in it holds back a fall.
bool Cell::CanItemFallFromThisCell() const
{
    Item* item = CurrentItem();
    return !item || item->CanFall();
}

void Cell::AddCellItem(TiledEditorId tile)
{
    // A cell takes one cell item; a second is ignored, not swapped in.
    if (HasCellItem()) return;
    Item* item = ItemFactory::CreateCellItem(tile);
    if (!item) return;
    item->GetObject().SetParent(&GetObject(), false);
    item->GetObject().SetLocalPosition({});
    cellItem = item;
    item->SetMasterCell(*this);
}

// The reference stays set after a successful hit, so callers that need to know whether the piece
// has gone must look at `ReCycled` too. `ExplodeCellItemWithBlaster` differs: it empties the layer
// whatever the hit did.
bool Cell::ExplodeCellItem()
{
    Item* item = CellItem();
    if (!item || !item->TryExplode(false)) return false;
    if (HasItem()) CurrentItem()->OnCellItemExploded();
    return true;
}

void Cell::ExplodeCellItemWithBlaster()
{
    if (Item* item = CellItem()) item->TryExplode(false);
    cellItem = nullptr;
}

void Cell::OnCellGridChange(MorvexGrid& grid)
{
    if (Item* item = CellItem()) item->OnCellGridChange(grid);
}

void Cell::UpdateFall(Cell* target)
{
    if (Item* item = CellItem()) item->UpdateOnFallBehind();
    if (!target) return;
    Cell* below = target->FirstExistingBottomCell.Get();
    // The item comes to rest in the target when there is nothing below it, or when the item below
    // is not falling itself. Only then is the target's cell item told here; otherwise the item
    // falls on, and the target can be told as the source of that next fall.
    bool staysThere = !below || !below->Exists || (below->CurrentItem() && !below->CurrentItem()->IsFalling);
    if (Item* item = target->CellItem(); item && staysThere) item->UpdateOnFallBehind();
}

// The first reservation wins: a second type is ignored until the first is applied or passed on.
// The hold in `reservation` both marks the cell as reserved and keeps falls out.
void Cell::ReserveForItem(ItemType type)
{
    if (ReservedForGeneratorItem()) return;
    reservedItemType = type;
    reservation = RejectFalls();
}

void Cell::PassReservationTo(Cell& other)
{
    // The other cell is blocked before this one is opened. If it was reserved already, it keeps
    // its own type and the one from here is dropped.
    other.ReserveForItem(std::exchange(reservedItemType, ItemType::None));
    reservation.Release();
}

void Cell::ApplyReservedItem()
{
    if (!ReservedForGeneratorItem()) return;
    // The hold moves into a local, so falls are let in again on every way out, an exception
    // included, and the cell no longer counts as reserved while the item is built.
    Hold released = std::move(reservation);
    ItemType type = std::exchange(reservedItemType, ItemType::None);
    if (type == ItemType::None) return;
    try {
        Level& level = *CurrentGrid->CurrentLevel;
        if (Item* old = CurrentItem()) {
            // The type is read before `RemoveSelf`, since the old item is not to be used after it.
            // An item that the throw replaces still counts towards its goal.
            ItemType oldType = old->GetItemType();
            old->RemoveSelf();
            if (level.GetGoalFromItemType(oldType)) level.DecreaseGoal(oldType, false);
        }
        ItemFactory::CreateItemAtCell(type, *this);
        // Released only once the new item is in place, so that nothing can fall into the cell in
        // between.
        released.Release();
        CanCastShadowComponent::CastShadowIfPossible(*this);
        squash.Kill();
        Item* item = HasItem() ? CurrentItem() : nullptr;
        if (!item) return;
        item->BringToFront();
        Object& object = item->GetObject();
        object.SetLocalScale(1);
        Sequence bounce(object);
        // Five steps of a tenth of a second: the item bounces for half a second and ends at its
        // full size.
        for (float scale : {0.85f, 1.1f, 0.95f, 1.05f, 1.f})
            bounce.Append(Tween::Scale(object, {scale, scale, 1}, 0.1f));
        bounce.SetEase(Ease::Linear).OnComplete([item = LifeRef<Item>(item)] {
            if (item) item->SendToBack();
        });
        squash = bounce;
    } catch (const std::exception& error) {
        LogManager::Error(LogTags::Cell, "Apply Reserved Item Error:{0} | {1}", error.what(), ToString());
    }
}

// A reserved bubble is counted at once, though it is still on its way; `ApplyReservedBubble`
// therefore does not count it again.
void Cell::AddBubble(bool isReserved)
{
    BubbleController::Instance().IncreaseBubbleCount();
    ReservedForBubble = isReserved;
    if (isReserved) return;
    HasBubble = true;
    ShowBubble();
}

void Cell::ShowBubble()
{
    if (!HasBubble) return;
    if (!BubbleSpriteRenderer) {
        Object& bubble = Object::Create("Bubble", &GetObject());
        BubbleSpriteRenderer = bubble.Add<SpriteRenderer>(Sprites::Get("items/bubble"));
        DefinedSortingsExtensions::GetSorting(DefinedSorting::Bubbles).ApplyTo(*BubbleSpriteRenderer);
    }
    BubbleSpriteRenderer->SetEnabled(true);
    // The renderer is made once and reused, and a killed `squash` may have left it at some other
    // scale.
    BubbleSpriteRenderer->GetObject().SetLocalScale(1);
}

void Cell::ApplyReservedBubble(std::initializer_list<Vec3> settling, int above)
{
    if (!ReservedForBubble) return;
    ReservedForBubble = false;
    HasBubble = true;
    ShowBubble();
    // Must come before the sorting is raised below: killing an earlier settling tween puts the
    // normal sorting back and would undo the raise.
    squash.Kill();
    Sequence sequence(BubbleSpriteRenderer->GetObject());
    for (Vec3 scale : settling)
        sequence.Append(Tween::Scale(BubbleSpriteRenderer->GetObject(), scale, 0.1f).SetEase(Ease::Linear));
    const Sorting sorting = DefinedSortingsExtensions::GetSorting(DefinedSorting::Bubbles);
    sorting.ApplyTo(*BubbleSpriteRenderer, above);
    sequence.OnKill([sorting, bubble = BubbleSpriteRenderer] {
        if (bubble) sorting.ApplyTo(*bubble);
    });
    squash = sequence;
}

// Hides the picture only. `HasBubble` stays true, so `ShowBubble` can bring it back.
void Cell::HideBubble()
{
    if (HasBubble && BubbleSpriteRenderer) BubbleSpriteRenderer->SetEnabled(false);
}

void Cell::RemoveBubble()
{
    if (!HasBubble) return;
    // Cleared first, so a second call changes nothing and the goal goes down once for each bubble.
    // The frame noted next is what `GetBubbleScoreIfPossible` compares with.
    HasBubble = false;
    LastBubbleRemoved = Clock::Frame();
    squash.Kill();
    if (BubbleSpriteRenderer) BubbleSpriteRenderer->SetEnabled(false);
    if (const ItemResources* resources = ItemResourcesManager::GetResources(ItemType::Bubble)) {
        if (!resources->Particles.empty()) ParticlePool::PlayParticle(*resources->Particles[0], frozenPosition);
        if (int sounds = int(resources->AudioClips.size())) resources->AudioClips[Random::Range(0, sounds)].Play();
    }
    CurrentGrid->CurrentLevel->DecreaseGoal(ItemType::Bubble, false);
}

void Cell::ShakeBubble()
{
    if (!HasBubble || !BubbleSpriteRenderer) return;
    squash.Kill();
    Object& bubble = BubbleSpriteRenderer->GetObject();
    // The width is scaled by the inverse of the height, which keeps the area: at 0.9 high the
    // bubble is about 1.11 wide. The last step returns it to 1.
    static constexpr struct {
        float scale, seconds;
        Ease ease;
    } Steps[] = {{0.9f, 0.05f, Ease::OutQuad},
                 {1.06f, 0.08f, Ease::OutQuad},
                 {0.95f, 0.05f, Ease::OutQuad},
                 {1.03f, 0.04f, Ease::OutQuad},
                 {1, 0.05f, Ease::InQuad}};
    Sequence sequence(bubble);
    for (auto step : Steps)
        sequence.Append(Tween::Scale(bubble, {1 / step.scale, step.scale, 1}, step.seconds).SetEase(step.ease));
    squash = sequence;
}

int Cell::GetBubbleScoreIfPossible() const
{
    return LastBubbleRemoved == Clock::Frame() ? Constants::ScoreBubbleCleared : 0;
}

// Collected on the first call and kept for good, one list with corners and one without. Ask only
// when the grid is set and `Exists` is final for the cells around, as later changes are not seen.
const std::vector<Cell*>& Cell::GetCachedNeigbours(bool includeCorners) const
{
    auto& cells = neighbours[includeCorners];
    if (!std::exchange(neighboursKnown[includeCorners], true))
        for (Direction direction : {Direction::Left, Direction::LeftUp, Direction::Up, Direction::RightUp,
                                    Direction::Right, Direction::RightDown, Direction::Down, Direction::LeftDown}) {
            bool corner = direction != Direction::Left && direction != Direction::Up && direction != Direction::Right &&
                          direction != Direction::Down;
            Cell* cell = corner && !includeCorners ? nullptr : CurrentGrid->GetCellWithDirection(this, direction);
            if (cell && cell->Exists) cells.push_back(cell);
        }
    return cells;
}

Direction Cell::GetDirectionTo(const Cell* other) const
{
    if (!other) return Direction::None;
    static constexpr Direction Table[3][3] = {{Direction::LeftDown, Direction::Left, Direction::LeftUp},
                                              {Direction::Down, Direction::None, Direction::Up},
                                              {Direction::RightDown, Direction::Right, Direction::RightUp}};
    auto sign = [](int difference) { return (difference > 0) - (difference < 0); };
    // Signs of -1, 0 and 1 become indices 0, 1 and 2. From (1, 5), a cell at (3, 5) gives
    // Table[2][1], which is Right.
    return Table[sign(X - other->X) + 1][sign(Y - other->Y) + 1];
}

// To be called while the board rests; bubble particles and scores are placed by what is stored
// here.
void Cell::FreezePosition()
{
    frozenPosition = GetObject().Position();
    frozenLocalPosition = GetObject().LocalPosition();
}

void Cell::AddFillGroupId(GroupId id, int ratio)
{
    refillGroupIds.push_back(id);
    int before = refillGroupWeights.empty() ? 0 : refillGroupWeights.back();
    // Ratios are held within 0 to 100 before they are summed: 30 and then 120 are stored as 30 and
    // 130. Ids and sums share their indices, so both lists must grow together.
    refillGroupWeights.push_back(before + std::clamp(ratio, 0, 100));
}

// Sources are tried in order: the column's predefined fills, then an interval group that is due,
// then the weighted groups. A cell without weighted groups gives nothing, even if the other two
// could.
Item* Cell::CreateRefillItem()
{
    if (refillGroupIds.empty()) return nullptr;
    Level& level = *CurrentGrid->CurrentLevel;
    if (level.IsPredefinedLevel) {
        auto& fills = level.PreDefinedFills[X];
        if (!fills.empty()) {
            ItemDescription next = fills.front();
            // The fill is used up before the item is made, so the next call moves on to the one
            // after it.
            fills.pop_front();
            return ItemFactory::CreateItem(next);
        }
    }
    if (!intervalRefillGroupIds.empty())
        if (GroupId due = level.GetIntervalCompletedGroups(intervalRefillGroupIds); due != GroupId::None)
            return level.GetItemByGroupId(due);
    int count = int(refillGroupIds.size());
    // Groups that all weigh nothing are drawn evenly.
    int first = refillGroupWeights.back() > 0 ? Statistics::GetRandomWeightedIndex(refillGroupWeights)
                                              : Random::Range(0, count);
    // The drawn group goes first and the others follow in a circle, so one refusal does not leave
    // the entry empty: with three groups and a first of 2, the order is 2, 0, 1.
    for (int i = 0; i < count; ++i)
        if (Item* item = level.GetItemByGroupId(refillGroupIds[(first + i) % count])) return item;
    return nullptr;
}

std::string Cell::ToString() const
{
    return Format("[Cell: X={0}, Y={1}]", X, Y);
}

}  // namespace game
