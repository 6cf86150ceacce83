/*
 * Lets a jelly spread into a neighbouring cell. PlayJellySpread takes the prey out of the target
 * cell, puts a new jelly there at once and has it grow from the old one's place. The prey stays
 * alive, though in no cell, until AnimationEnded removes it. Each jelly reports its creation,
 * removal and explosion to the level's JellyItemManager.
 */
#include "game/board/building/ItemFactory.h"
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/items/obstacles/IJelly.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

constexpr float ReachSeconds = 0.28f;
constexpr Color Jelly = Color::Rgb(0xB8F23A), DarkJelly = Color::Rgb(0x5FB516);

/// After a turn that hit none, one of them grows into a neighbouring cell and swallows what stands there.
class JellyItem : public LayeredItem, public IJelly {
public:
    void OnItemCreated(Level& level) override;
    void OnBeforeRemove() override;
    bool TryExplode(bool forceSameFrame) override;
    void ReactToUpperFall() override;
    void PlayJellySpread(Cell& target) override;

private:
    void GrowFrom(Vec3 place, int order);
    /// It fills its cell, and what it swallowed is gone.
    void AnimationEnded();

    // The jelly that this one grew last, which it must not outrun with a second one.
    LifeRef<JellyItem> copy;  // while it grows
    LifeRef<Item> swallowed;
    Tween growing;
};

const Template JellyTemplate = LayeredItemTemplate<JellyItem>("Jelly", kinds::Jelly);

std::vector<Emitter> Drops(int count)
{
    return {Wave(1.8f, 0.3f, Jelly), Blobs(count, {Jelly, Jelly, DarkJelly}), Smoke(3, Jelly, 0.45f)};
}
const Template Splash = Effect("JellySplash", Drops(6)), Burst = Effect("JellyBurst", Drops(14));

void JellyItem::OnItemCreated(Level& level)
{
    LayeredItem::OnItemCreated(level);
    level.JellyItemManager.Add(*this);
}

void JellyItem::OnBeforeRemove()
{
    // Growth is cut short on both sides: its own, so that a swallowed item doesn't stay behind,
    // and that of the jelly growing out of it.
    AnimationEnded();
    if (copy) copy->AnimationEnded();
    LayeredItem::OnBeforeRemove();
    if (CurrentLevel) CurrentLevel->JellyItemManager.Remove(*this);
}

bool JellyItem::TryExplode(bool)
{
    // The manager hears only of hits that took effect.
    if (!LayeredItem::TryExplode(false)) return false;
    CurrentLevel->JellyItemManager.InformJellyExplode();
    return true;
}

void JellyItem::ReactToUpperFall()
{
    // Left out during growth, which is scaling the same container.
    if (!growing) Tween::PunchScale(*RelativeContainer, {0.1f, -0.16f}, 0.45f, 5);
}

void JellyItem::PlayJellySpread(Cell& target)
{
    if (ReCycled || (copy && copy->growing)) return;
    LifeRef<Item> prey = target.HasItem() ? target.CurrentItem() : nullptr;
    if (prey) {
        prey->StopOtherAnimations();
        // The cell has to be emptied before the new jelly takes it. From here on the prey is held
        // only by the swallowed reference.
        target.SetCurrentItem(nullptr);
    }
    const Cell& own = *CurrentCell();
    // From an order of 300 the new jelly gets 405 in a row of greater Y, 299 in one of smaller Y
    // and 305 in the same row.
    const int over = target.Y > own.Y ? 105 : target.Y < own.Y ? -1 : 5;
    auto& grown = dynamic_cast<JellyItem&>(*ItemFactory::CreateItem({ItemType::Jelly, TiledEditorId::Jelly}));
    target.SetCurrentItem(&grown);
    grown.GetObject().SetPosition(target.GetFrozenPosition());
    grown.swallowed = prey;
    grown.GrowFrom(GetObject().Position(), GetSorting().Order + over);
    copy = grown;
    Kind->Resources.AudioClips[0].Play();
    ParticlePool::PlayParticle(*Kind->Resources.Particles[0], target.GetFrozenPosition());
}

// Takes the parent's position and starts at 0.8 of the way back to it, at half size. It slides
// home in 0.28 s while stretching along the way, then settles in three steps of 0.09 s, 0.55 s in
// all.
void JellyItem::GrowFrom(Vec3 place, int order)
{
    ChangeSorting({GetSorting().LayerId, order});
    Object& shape = *RelativeContainer;
    const Vec3 way = place - GetObject().Position();
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    shape.SetLocalPosition(way * 0.8f);
    shape.SetLocalScale(0.5f);
    Sequence reach(shape);
    reach.Append(Tween::LocalMove(shape, {}, ReachSeconds).SetEase(Ease::InOutSine));
    reach.Join(Tween::Scale(shape, sideways ? Vec3{1.25f, 0.75f, 1} : Vec3{0.75f, 1.25f, 1}, ReachSeconds));
    // The scales are written for sideways growth; for upright growth x and y change places.
    for (Vec3 scale : {Vec3{0.88f, 1.12f, 1}, Vec3{1.08f, 0.94f, 1}, One})
        reach.Append(Tween::Scale(shape, sideways ? scale : Vec3{scale.y, scale.x, 1}, 0.09f));
    reach.OnComplete([self = LifeRef<JellyItem>(this)] { self->AnimationEnded(); });
    growing = reach;
}

// Reached from the end of the sequence or early from OnBeforeRemove, of this jelly or of its
// parent. With nothing growing and nothing swallowed it does nothing, so an extra call does no
// harm. The shape is put at its final place and size because a killed sequence stops halfway.
void JellyItem::AnimationEnded()
{
    if (!growing && !swallowed) return;
    growing.Kill();
    RelativeContainer->SetLocalPosition({});
    RelativeContainer->SetLocalScale(1);
    if (Item* prey = swallowed.Get()) prey->RemoveSelf();
    swallowed = nullptr;
    OnCellChanged();
}

}  // namespace

const ItemKind kinds::Jelly{
    .Type = ItemType::Jelly,
    .GoalPicture = "goals/jelly",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .Falls = false, .TakesShadow = true},
    .Layers = {{"items/jelly", {AudioTag::ItemJelly2}, &Burst}},
    .Resources = {.Prefab = &JellyTemplate, .Particles = {&Splash}, .AudioClips = {{AudioTag::ItemJelly1}}},
};

}  // namespace game
