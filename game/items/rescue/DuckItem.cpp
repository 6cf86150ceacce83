/*
 * Describes two toys that are rescued at the floor: a duck of one cell and a giant one of two by
 * two. Both build on RescueItem and override the points where they differ: the small duck its look
 * and its wait before leaving, the giant one the checks that need its right-hand column. The two
 * kinds share the splash and the flight to the goal.
 */
#include "engine/core/Clock.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/core/PerStart.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/mechanics/RescueItem.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/playscreen/animations/FallListener.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/collect/CollectStrategies.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

class DuckItem : public RescueItem {
public:
    void Setup(const ItemDescription& description) override;
    CollectAnimation* GetCollectItem() override;

protected:
    /// Ducks that are rescued together leave one after the other.
    float SecondsToLeave() const override;
};

/// Two cells wide and high: it needs room below both to fall, and the floor below one of them.
class GiantDuckItem : public RescueItem {
public:
    bool CanFall() const override;
    void OnFallEnded() override;
    CollectAnimation* GetCollectItem() override;

protected:
    bool CanBeRescued() const override;
    Vec3 EffectOffset() const override { return {0.5f, 0.4f}; }

private:
    Cell* RightCell() const;
};

constexpr float Wait = 0.41f, Apart = 0.1f;
constexpr int BottomRight = 2;  // of the giant duck's other cells

const Template DuckTemplate("Duck", [](Object& object) {
    auto& duck = object.Add<DuckItem>();
    AddShape(duck, "items/duck_1");
    LandAs<ToySquashOnFall>(duck);
    AddShadow(duck);
});
const Template GiantDuckTemplate("GiantDuck", [](Object& object) {
    auto& duck = object.Add<GiantDuckItem>();
    AddShape(duck, "items/giant_duck");
    // The item itself sits in the bottom left cell, so half a cell right and up puts the picture
    // in the middle of the four.
    duck.CurrentSpriteRenderer->GetObject().SetLocalPosition({0.5f, 0.5f});
    LandAs<ToySquashOnFall>(duck);
    // Has to come before the second shadow, which is cast from one of these fake items.
    AddFakeItems(duck, OtherCellsOf(ItemType::GiantDuck));
    AddShadow(duck);
    AddShadow(duck, *duck.FakeItems[BottomRight], {1, -0.5f});
});

const std::vector<Emitter> Splash = {
    Wave(2, 0.35f, Color::Rgb(0x7FD4FF)),
    Chips(8, {Color::Rgb(0xC8F0FF), White}, {"effects/confetti_3"}),
    Sparkles(6, {White, Color::Rgb(0xFFE873)}),
};
const Template DuckSplash = Effect("DuckSplash", Splash);

// A change to ToyTraits reaches the giant duck as well, apart from Score and FitsInBubble, which
// are replaced here.
constexpr ItemTraits GiantDuckTraits = [] {
    ItemTraits traits = RescueItem::ToyTraits;
    traits.Score = 10000;
    traits.FitsInBubble = false;
    return traits;
}();

}  // namespace

const ItemKind kinds::Duck{
    .Type = ItemType::Duck,
    .GoalPicture = "goals/duck",
    .Flight = CollectStrategies::Duck,
    .Traits = RescueItem::ToyTraits,
    .Resources = {.Prefab = &DuckTemplate,
                  .Particles = {&DuckSplash},
                  .AudioClips = {{AudioTag::Duck}},
                  .Sprites = {"items/duck_1", "items/duck_2", "items/duck_3", "items/duck_4", "items/duck_5"}},
};

const ItemKind kinds::GiantDuck{
    .Type = ItemType::GiantDuck,
    .GoalPicture = "goals/giant_duck",
    .GoalPictureScale = 0.66f,
    .Flight = CollectStrategies::Duck,
    .Traits = GiantDuckTraits,
    .Resources = {.Prefab = &GiantDuckTemplate, .Particles = {&DuckSplash}, .AudioClips = {{AudioTag::ItemGiantDuck}}},
};

void DuckItem::Setup(const ItemDescription& description)
{
    // An editor id two past Duck1 gives look 2 and so items/duck_3, which ties the order of the
    // sprites to the order of the ids. An id outside the list keeps the picture of the template.
    int look = int(description.TiledEditorId) - int(TiledEditorId::Duck1);
    const auto& looks = Kind->Resources.Sprites;
    if (look >= 0 && look < int(looks.size())) CurrentSpriteRenderer->sprite = PictureOf(looks[look]);
}

CollectAnimation* DuckItem::GetCollectItem()
{
    CountOff();
    auto& flight = ObjectPool::Spawn<CollectAnimation>(GenericCollectItem(), GetObject().Position());
    return &flight.Prepare(*CurrentLevel, GetItemType(), GetSorting(), CurrentSpriteRenderer->sprite, CurrentCell());
}

float DuckItem::SecondsToLeave() const
{
    // Counts the ducks that ask in a row, at most 0.1 seconds after one another. Three in the same
    // frame wait 0.41, 0.51 and 0.61 seconds; after a longer gap, or if the clock has gone back,
    // the count returns to 0.
    static PerStart<int> waiting = 0;
    static PerStart<double> latest = 0;
    double now = Clock::Time();
    waiting = now >= latest && now - latest <= Apart ? waiting + 1 : 0;
    latest = now;
    return Wait + Apart * float(waiting);
}

Cell* GiantDuckItem::RightCell() const
{
    Cell* cell = CurrentCell();
    return cell ? cell->CurrentGrid->At(cell->X + 1, cell->Y) : nullptr;
}

bool GiantDuckItem::CanFall() const
{
    Cell* right = RightCell();
    // Without a right-hand cell nothing on that side can hold it up. The left column is not looked
    // at here.
    if (!right || !right->Exists) return true;
    Cell* below = right->FirstExistingBottomCell.Get();
    return below && !below->HasItem() && below->CanItemsFallInside();
}

void GiantDuckItem::OnFallEnded()
{
    // The shadow of the right half is hidden and then cast afresh from the cell it has come to,
    // before the base ends the fall.
    FakeItems[BottomRight]->GetShadowCaster()->HideShadow();
    if (Cell* right = RightCell()) CanCastShadowComponent::CastShadowIfPossible(*right);
    RescueItem::OnFallEnded();
}

bool GiantDuckItem::CanBeRescued() const
{
    Cell *left = CurrentCell(), *right = RightCell();
    // One floor cell is enough, but a cell item in either cell holds it back.
    return left && right && !left->HasCellItem() && !right->HasCellItem() && (left->IsFloor || right->IsFloor);
}

CollectAnimation* GiantDuckItem::GetCollectItem()
{
    CountOff();
    // Starts from the middle of the body, not from the corner cell where the item sits.
    auto& flight = ObjectPool::Spawn<CollectAnimation>(GenericCollectItem(), GetObject().Position() + EffectOffset());
    return &flight.Prepare(*CurrentLevel, GetItemType(), GetSorting(), nullptr, CurrentCell());
}

}  // namespace game
