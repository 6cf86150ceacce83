/*
 * Describes a toy that climbs its column by swapping places with the item above it. A touch in a
 * new turn marks a climb as due; TrySwap waits until the board is quiet, and StartSwap then swaps,
 * keeps waiting or gives the climb up. climbIsDue carries the request between them, and isSwapping
 * blocks a second climb until the animation has ended. When asked to fall it tries to leave
 * instead, and Leave and GetCollectItem pass on the hold that keeps its cell closed.
 */
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/controllers/UfoController.h"
#include "game/board/falls/FallManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/mechanics/RescueItem.h"
#include "game/playscreen/animations/SwapAnimation.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/collect/CollectStrategies.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

/// Climbs one cell after each turn, in place of what stands above it, while the player digs below it. On the floor it
/// flies away.
class UfoItem : public RescueItem, public IUfo, public ITouchAware {
public:
    void AfterPoolInit() override;
    void OnItemCreated(Level& level) override;
    /// Its controller does what other toys do each frame.
    void Update() override {}
    // Once it falls itself, the climb it was waiting for is dropped.
    void OnFallUpdated() override { climbIsDue = false; }
    void OnFallEnded() override {}
    void ChangeSorting(Sorting sorting) override;
    void PlayExplodeAudio() override {}
    CollectAnimation* GetCollectItem() override;

    void TouchOccured() override;
    bool TrySwap() override;
    void TryFall() override { TryLeave(); }
    void PlaySwapAnimation() override;

protected:
    void Leave() override;

private:
    void StartSwap(const Cell& cell);
    void Hover();

    bool climbIsDue = false, isSwapping = false;
    int touchedInFrame = 0, turn = 0;
    Hold closedCell;  // until it has taken off
};

/// Hovers before the rows above it.
constexpr int HoveringOrder = 200;
constexpr float HoverHeight = 0.05f, HoverSeconds = 0.9f;
constexpr Color Beam = Color::Rgb(0x9CFFB0);

const Template UfoTemplate("Ufo", [](Object& object) {
    auto& ufo = object.Add<UfoItem>();
    AddShape(ufo, "items/ufo");
    AddShadow(ufo);
    object.Add<SwapAnimation>().CurrentUfoItem = ufo;
});
const Template Flight("UfoFlight", [](Object& object) {
    object.Add<CollectAnimation>().CollectSpriteRenderer = object.Add<SpriteRenderer>();
});

std::vector<Emitter> TrailRows()
{
    Emitter sparks{.Pictures = {"effects/sparkle"},
                   .PerSecond = 30,
                   .Duration = 1,
                   .Loops = true,
                   .Lifetime = {0.3f, 0.6f},
                   .Speed = {0.2f, 0.8f},
                   .Size = {0.2f, 0.45f},
                   .Radius = 0.3f,
                   .Colors = {White, Beam},
                   .SizeOverLife = {1, 0},
                   .Light = 0.6f};
    return {sparks};
}
const Template Trail = Effect("UfoTrail", TrailRows());

bool IsAnythingFallingUpTo(const Cell& cell)
{
    // Its own cell counts too: the walk starts at cell.Y and ends at row 0.
    for (int y = cell.Y; y >= 0; --y)
        if (Item* item = cell.CurrentGrid->At(cell.X, y)->CurrentItem(); item && item->IsFalling) return true;
    return false;
}

}  // namespace

const ItemKind kinds::Ufo{
    .Type = ItemType::Ufo,
    .GoalPicture = "goals/ufo",
    .GoalPictureScale = 1.1f,
    .Flight = CollectStrategies::Ufo,
    .Traits = RescueItem::ToyTraits,
    .Resources = {.Prefab = &UfoTemplate,
                  .Particles = {&Trail},
                  .Animators = {&Flight},
                  .AudioClips = {{AudioTag::ItemUfoSwap},
                                 {AudioTag::ItemUfoFly},
                                 {AudioTag::ItemUfoHit},
                                 {AudioTag::ItemUfoLand}},
                  .RecycledAtStart = {&Flight}},
};

void UfoItem::AfterPoolInit()
{
    RescueItem::AfterPoolInit();
    // A pooled object may come back with the flags of its last use.
    climbIsDue = isSwapping = false;
    Hover();
}

void UfoItem::Hover()
{
    Object& picture = CurrentSpriteRenderer->GetObject();
    picture.SetLocalPosition({0, -HoverHeight});
    Tween hovering = Tween::LocalMoveY(picture, HoverHeight, HoverSeconds).SetEase(Ease::InOutSine);
    // Up and down takes 1.8 seconds, and starting at a random point of it keeps several ufos from
    // bobbing in step. The picture moves, so the item's own position is left alone.
    hovering.SetLoops(-1, Loop::BackAndForth).Goto(Random::Range(0.f, 2 * HoverSeconds));
}

void UfoItem::OnItemCreated(Level& level)
{
    RescueItem::OnItemCreated(level);
    UfoController::Instance().RegisterUfoItem(*this);
    level.TouchAwareItem.push_back(*this);
    // Starts from the present turn, so a new ufo does not climb until it is touched in a later
    // one.
    turn = level.TurnNo();
    // The animation may end after the ufo is gone, hence the check. Without this callback
    // isSwapping would stay set and TrySwap would keep refusing.
    GetObject().Get<SwapAnimation>()->OnComplete = [self = LifeRef<UfoItem>(this)] {
        if (self) self->isSwapping = false;
    };
}

void UfoItem::ChangeSorting(Sorting sorting)
{
    RescueItem::ChangeSorting({sorting.LayerId, sorting.Order + HoveringOrder});
}

// Up.

void UfoItem::TouchOccured()
{
    touchedInFrame = Clock::Frame();
    // The old turn is compared and the new one stored: 4 kept and 5 running makes a climb due, a
    // second touch in turn 5 does not.
    if (std::exchange(turn, CurrentLevel->TurnNo()) != CurrentLevel->TurnNo()) climbIsDue = true;
}

bool UfoItem::TrySwap()
{
    const Cell* cell = CurrentCell();
    // Refusing leaves climbIsDue as it is, so a climb that is due can be tried again on a later
    // call.
    if (isSwapping || !climbIsDue || !cell || touchedInFrame == Clock::Frame() || IsFreeFloor(cell) ||
        FallManager::AreThereMechanicAnimations() || IsAnythingFallingUpTo(*cell))
        return false;
    // Cleared before StartSwap, which sets it again if the climb has to wait. True therefore means
    // that an attempt was made, not that a swap began.
    climbIsDue = false;
    StartSwap(*cell);
    return true;
}

void UfoItem::StartSwap(const Cell& cell)
{
    const MorvexGrid& grid = *cell.CurrentGrid;
    const Cell* above = grid.GetCellWithDirection(&cell, Direction::Up);
    if (!above || !above->Exists || above->ReservedForGeneratorItem()) return;
    if (!above->HasItem()) {
        // Finds the next item up the column. One that cannot fall will not fill the gap, so the
        // climb is given up; if there is none, it stays due.
        const Cell* next = above;
        while (next && !(next->Exists && next->HasItem()))
            next = grid.GetCellWithDirection(next, Direction::Up);
        climbIsDue = !next || next->CurrentItem()->CanFall();  // once something has fallen into the gap
        return;
    }
    Item& item = *above->CurrentItem();
    ItemType type = item.GetItemType();
    if (!item.CanFall() || type == ItemType::GiantDuck || type == ItemType::Ufo) return;
    // A falling item is waited for; one at rest is swapped now.
    climbIsDue = item.IsFalling;
    if (item.IsFalling) return;
    isSwapping = true;
    GetObject().Get<SwapAnimation>()->Swap(item);
}

void UfoItem::PlaySwapAnimation()
{
    Kind->Resources.AudioClips[0].Play();
    Sequence climbing(*RelativeContainer);
    // Four steps of 0.12 seconds, 0.48 in all, ending at normal size.
    for (Vec3 scale : {Vec3{1.15f, 0.8f, 1}, Vec3{0.9f, 1.2f, 1}, Vec3{1.05f, 0.95f, 1}, One})
        climbing.Append(Tween::Scale(*RelativeContainer, scale, 0.12f));
}

// Away.

void UfoItem::Leave()
{
    Cell* cell = CurrentCell();
    // Closed before the explosion, so that nothing falls in meanwhile. If GetCollectItem moves the
    // hold into the flight, the release below has nothing left to let go.
    closedCell = cell->RejectFalls();
    cell->CurrentGrid->ExplodeCell(cell, nullptr, true);
    closedCell.Release();  // unless it flies to a goal
}

CollectAnimation* UfoItem::GetCollectItem()
{
    CountOff();
    auto& flight = ObjectPool::Spawn<CollectAnimation>(*Kind->Resources.Animators[0], GetObject().Position());
    if (ParticlePlayer* trail = ParticlePool::PlayParticle(*Kind->Resources.Particles[0], GetObject().Position()))
        flight.SetParticle(*trail);
    flight.Prepare(*CurrentLevel, GetItemType(), DefinedSortingsExtensions::GetSorting(DefinedSorting::Collecting),
                   nullptr, CurrentCell());
    // From here on the flight holds the cell, so Leave does not open it under a ufo that is still
    // taking off.
    flight.HoldCell(std::move(closedCell));
    return &flight;
}

}  // namespace game
