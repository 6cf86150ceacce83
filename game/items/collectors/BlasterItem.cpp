/*
 * Builds a two-cell collector that fills with cubes of its colour, then shoots off and clears the
 * cells in its line. Each landing cube runs ShowCount. OnFull queues the blaster while its last
 * cubes are still in the air, and Go starts once they have landed. Go waits for the fill
 * animation, a board at rest and its turn, then Run flies the blaster along the cells from
 * CellsInLine and empties each with ClearCell. Afterwards Go lets the next in the queue fire and
 * removes the item.
 */
#include "engine/core/Clock.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/ScoreManager.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/board/watch/HintManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/collectors/CollectorItem.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/ShakeAnimation.h"

namespace game {

namespace {

/// Two cells long. When it is full it shoots off along its barrel, through everything in its line.
class BlasterItem : public CollectorItem {
public:
    void Setup(const ItemDescription& description) override;
    void OnItemCreated(Level& level) override;
    void ChangeSorting(Sorting sorting) override;
    ItemLook GetLook() const override;
    Vec3 CollectTarget() const override;

    Ref<Object> Body;  ///< turned along the barrel
    Ref<SpriteRenderer> FillLayer;
    Ref<ParticleSystem> Trail;

protected:
    void OnFull() override { Registry().AddToQueue(CollectorId); }
    void ShowCount() override;
    Routine Go() override;

private:
    /// Below each cell that has no other of its own beneath it.
    void AddShadows();
    // Needs the item still in its cell at the start; when it ends, the item belongs to no cell.
    Routine Run();
    void ClearCell(Cell& cell);
    /// One for each step on its way, holes included.
    std::vector<Cell*> CellsInLine() const;

    Direction direction = Direction::Up;
    // Summed up by ClearCell and paid out in one go at the end of Run.
    int scoreGained = 0;
    // Kept so that the next cube can stop a fill still in motion and Go can wait for the last one.
    Tween filling;
};

constexpr float SecondsPerCell = 0.07f, Offset = 0.5f;
constexpr int PartsOrder = 200, FiringOrder = 3000;
constexpr float Far = 15;

// Positions in the AudioClips list of kinds::Blaster below; both must keep the same order.
enum Sounds { Collected, Launched };
// Positions in the Particles list there: Launches is Launch and CubeLands is Fed.
enum Effects { Launches, CubeLands };

const Template BlasterTemplate("Blaster", [](Object& object) {
    auto& blaster = object.Add<BlasterItem>();
    Object& shape = AddShape(blaster);
    // The fill and the tail hang on the object of the main picture, so turning Body turns all
    // three.
    blaster.Body = blaster.CurrentSpriteRenderer->GetObject();
    Object& fill = Object::Create("Fill", &*blaster.Body);
    fill.SetLocalPosition({0, -0.62f});
    blaster.FillLayer = fill.Add<SpriteRenderer>(nullptr, Layer::Mechanics);
    Object& tail = Object::Create("Tail", &*blaster.Body);
    tail.SetLocalPosition({0, -1});
    blaster.Trail = AddEmitter(tail,
                               {.Pictures = {"effects/smoke", "effects/sparkle"},
                                .PerSecond = 120,
                                .Duration = 3,
                                .Lifetime = {0.25f, 0.6f},
                                .Speed = {0.2f, 1.2f},
                                .Size = {0.35f, 0.8f},
                                .Spin = {-180, 180},
                                .Radius = 0.25f,
                                .Colors = {White, Color::Rgb(0xFFE9A0), Color::Rgb(0xFFB347)},
                                .SizeOverLife = {0.6f, 1, 0.5f},
                                .AlphaOverLife = {0.9f, 0.5f, 0},
                                .Light = 0.5f},
                               FiringOrder - 1);
    AddFakeItems(blaster, OtherCellsOf(ItemType::Blaster));
    shape.SetLocalPosition({});
});
const Template Launch = Effect(
    "BlasterLaunch", {Flash(2.6f, 0.3f, White), Smoke(12, White, 1.1f), Sparkles(10, {White, Color::Rgb(0xFFD25A)})});
const Template Fed = Effect("BlasterFed", {Flash(2.2f, 0.22f, White), Sparkles(6, {White, Color::Rgb(0xFFD25A)})});

}  // namespace

const ItemKind kinds::Blaster{
    .Type = ItemType::Blaster,
    .Traits = {.Score = 0,
               .Falls = false,
               .HurtBySpecials = false,
               .HurtByBoosters = false,
               .HurtByHammer = false,
               .HurtByBlasters = false,
               .HurtByDiscoBalls = false,
               .FitsInBubble = false,
               .CastsShadow = true,
               .DrawsFireworks = false},
    .Resources = {.Prefab = &BlasterTemplate,
                  .Particles = {&Launch, &Fed},
                  .AudioClips = {{AudioTag::ItemBlaster1}, {AudioTag::ItemBlaster2}},
                  .Sprites = {"items/blaster_*", "items/blaster_fill_*"}},
};

void BlasterItem::Setup(const ItemDescription& description)
{
    // Comes first, because it sets the colour that the pictures below are chosen by.
    CollectorItem::Setup(description);
    direction = description.Properties ? description.Properties->Direction : Direction::Up;
    bool lies = direction == Direction::Left || direction == Direction::Right;
    // The template laid out the second cell without knowing the direction; here it gets its real
    // place.
    FakeItems[0]->Offset = OtherCellsOf(ItemType::Blaster, direction)[0];
    // The item's own cell is the lower or the left one whichever way the barrel points. Half a
    // cell up or right is therefore the middle of the two.
    Body->SetLocalPosition(lies ? Vec3{0.5f, 0} : Vec3{0, 0.5f});
    Body->SetLocalRotation(direction == Direction::Up     ? 0
                           : direction == Direction::Left ? 90
                           : direction == Direction::Down ? 180
                                                          : 270);
    CurrentSpriteRenderer->sprite = PictureOf(Kind->Resources.Sprites[0], color);
    FillLayer->sprite = PictureOf(Kind->Resources.Sprites[1], color);
    // Starts empty: only the height is 0, and ShowCount stretches it towards 1.
    FillLayer->GetObject().SetLocalScale({1, 0, 1});
    // Needs the direction set above, which decides how many shadows there are.
    AddShadows();
}

void BlasterItem::AddShadows()
{
    static constexpr float Lying = 1.2f;
    // Standing, the upper cell has the blaster's own lower half beneath it, so one shadow is
    // enough. Lying, both cells cast one.
    if (direction == Direction::Up || direction == Direction::Down) return AddShadow(*this, *this, {0, -0.463f});
    const bool aimsLeft = direction == Direction::Left;
    AddShadow(*this, *this, {aimsLeft ? 0.135f : 0, -0.425f}, Lying);
    AddShadow(*this, *FakeItems[0], {aimsLeft ? 0.8f : 1, -0.5f}, Lying);
}

ItemLook BlasterItem::GetLook() const
{
    return {.Colors = {color},
            .Direction = direction == Direction::Left    ? "left"
                         : direction == Direction::Right ? "right"
                         : direction == Direction::Down  ? "down"
                                                         : "up"};
}

void BlasterItem::OnItemCreated(Level& level)
{
    CollectorItem::OnItemCreated(level);
    // This id is what OnFull queues and what Go compares with NextExplodeId.
    CollectorId = Registry().Register(*this);
}

void BlasterItem::ChangeSorting(Sorting sorting)
{
    // The base class would sort the main picture alone. The fill goes one step above it, so that
    // it shows on the body.
    sorting.ApplyTo(*CurrentSpriteRenderer, PartsOrder);
    sorting.ApplyTo(*FillLayer, PartsOrder + 1);
}

Vec3 BlasterItem::CollectTarget() const
{
    // The middle of both cells; the base class would give the middle of the item's own cell.
    return Body->Position();
}

void BlasterItem::ShowCount()
{
    // StartCollectingItem sets the flag when a cube leaves while no other is under way. Of a batch
    // in flight together, only the first to land is heard and flashes.
    if (std::exchange(isFirstOfBurst, false)) {
        Kind->Resources.AudioClips[Collected].Play();
        ParticlePool::PlayParticle(*Kind->Resources.Particles[CubeLands], Body->Position());
    }
    // Two tweens must not drive the same scale. The new one goes on from the height reached so
    // far; with 3 of 10 cubes in, it aims for 0.3.
    filling.Kill();
    filling = Tween::ScaleY(FillLayer->GetObject(), Filled(), 0.6f).SetEase(Ease::OutBounce).SetDelay(0.2f);
    Tween::PunchScale(*RelativeContainer, {0.08f, 0.08f}, 0.2f, 4);
}

Routine BlasterItem::Go()
{
    // Lets the fill reach the top before the blaster can leave.
    if (filling) co_await filling;
    // Filled ones fire one after the other.
    co_await Until{[this] { return FallManager::IsAtRest() && Registry().NextExplodeId() == CollectorId; }};
    // Held until Run is over, as the taps are given back before the shot and the board is still
    // changing.
    Hold shuffle = HintManager::Instance().BlockShuffle();
    taps.Release();
    {
        // The braces end both holds right after the flight, so that the board can fall during the
        // two seconds below.
        Hold mechanic = FallManager::MechanicAnimation(), falls = FallManager::BlockFalls();
        co_await Run();
    }
    shuffle.Release();
    // Only now can the next blaster in the queue get past its own wait above.
    Registry().RemoveNextLaunchItem();
    // Held since the blaster was full. Run has raised the score by now, so the level does not end
    // without it.
    action.Release();
    // The picture may still be flying. With three cells in line, Run is done about 0.32 s after
    // takeoff, while the movement takes 1.05 s.
    co_await Seconds{2};
    RemoveSelf();
}

Routine BlasterItem::Run()
{
    static constexpr float ShakeAfter = 0.12f, ShakeSeconds = 0.4f;
    // Body flies away with the item, so the place where the score is raised is noted beforehand.
    Vec3 position = Body->Position();
    ChangeSorting({Layer::Mechanics, FiringOrder});
    Kind->Resources.AudioClips[Launched].Play();
    ParticlePool::PlayParticle(*Kind->Resources.Particles[Launches], Trail->GetObject().Position());
    Impact::Play(position, 2, 0.1f);
    Tween::Shake(*RelativeContainer, ShakeAfter + ShakeSeconds, {0.06f, 0.06f});
    co_await Seconds{ShakeAfter};
    ShakeAnimation::ShakeScreen(ShakeSeconds, 0.1f, 0.1f);
    co_await Seconds{ShakeSeconds};

    std::vector<Cell*> line = CellsInLine();
    // Keeps pieces from falling into the blaster's two cells and its whole line. The holds end
    // together when Run returns.
    std::vector<Hold> closed;
    closed.push_back(CurrentCell()->RejectFalls());
    closed.push_back(FakeItems[0]->CurrentCell()->RejectFalls());
    for (Cell* cell : line)
        closed.push_back(cell->RejectFalls());
    Vec3 way = direction == Direction::Up     ? Vec3{0, Far}
               : direction == Direction::Down ? Vec3{0, -Far}
               : direction == Direction::Left ? Vec3{-Far, 0}
                                              : Vec3{Far, 0};
    // The line and the two cells above are found through CurrentCell, so this must come after
    // them.
    SetCurrentCell(nullptr);
    for (auto* shadow : GetObject().GetAll<CanCastShadowComponent>())
        shadow->HideShadow();
    // 15 units in 1.05 s is one cell each 0.07 s. The loop below keeps the same pace by the clock
    // without looking at the position, so both must go on using SecondsPerCell.
    Tween::Move(GetObject(), GetObject().Position() + way, Far * SecondsPerCell).SetEase(Ease::Linear);
    if (Trail) Trail->Play();
    // The first cell is due after half a step, 0.035 s, the next at 0.105 s and 0.175 s. Adding to
    // a fixed start keeps late frames from piling up.
    double due = Clock::Time() + Offset * SecondsPerCell;
    auto isDue = [&due] { return Seconds{std::max(0., due - Clock::Time())}; };
    for (Cell* cell : line) {
        // After a slow frame, cells already overdue are cleared at once, without a wait.
        if (due > Clock::Time()) co_await isDue();
        // A hole has nothing to clear but still costs its step of time, or the clearing would run
        // ahead of the picture.
        if (cell->Exists) ClearCell(*cell);
        due += SecondsPerCell;
    }
    due += SecondsPerCell;  // past the edge
    co_await isDue();
    ScoreManager::RaiseScore(scoreGained, position);
}

std::vector<Cell*> BlasterItem::CellsInLine() const
{
    std::vector<Cell*> line;
    const MorvexGrid& grid = *CurrentCell()->CurrentGrid;
    // The front cell is the second one when aiming up or right, and the item's own when aiming
    // down or left. Starting from the rear would put the blaster's own cell in the line.
    const Cell* last =
        direction == Direction::Up || direction == Direction::Right ? FakeItems[0]->CurrentCell() : CurrentCell();
    while (Cell* next = grid.GetCellWithDirection(last, direction)) {
        line.push_back(next);
        last = next;
    }
    return line;
}

void BlasterItem::ClearCell(Cell& cell)
{
    // What lies on the cell goes first, and the item is looked up only afterwards.
    cell.ExplodeCellItemWithBlaster();
    if (Item* item = cell.HasItem() ? cell.CurrentItem() : nullptr) {
        // A cage counts together with the piece inside it, so both are asked for their score.
        Item* caged = item->GetItemType() == ItemType::Cage ? item->GetSubItem() : nullptr;
        for (Item* paid : {item, caged}) {
            if (!paid || !paid->CanBeExplodedByBlaster()) continue;
            // Must precede the explosion: the item's score goes into the sum that Run raises, and
            // would otherwise count twice.
            paid->PreventRaiseScore();
            scoreGained += paid->GetScore();
        }
        // Called also for an item that was passed over above; that one merely adds no score.
        item->ExplodeByBlasterItem();
    }
    cell.RemoveBubble();
}

}  // namespace game
