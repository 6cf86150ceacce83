/*
 * Wraps another item in a cage that shrinks it, draws bars over it and takes the hit in its place.
 * SetInnerItem puts the item in and remembers its scale, and ExtractSubItem gives that scale back
 * when the item is let out. While it is caged, sorting, fireworks and look are worked out from the
 * inner item through GetSubItem.
 */
#include "engine/core/Clock.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/covers/CoverItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

/// Rockets and their like are wider than a cube.
constexpr float InnerScale = 0.9f, InnerSpecialScale = 0.76f;
constexpr int BarsOrder = 20;
constexpr Color Gold = Color::Rgb(0xFFC928), DarkGold = Color::Rgb(0xDB7A00);

/// Holds another item until one hit breaks it open.
class CageItem : public CoverItem, public IContainerItem {
public:
    void SetInnerItem(Item& item) override;
    void OnBoardBuilt(Cell& place) override
    {
        if (inner) inner->OnBoardBuilt(place);
    }
    Item* ExtractSubItem() override;
    // A recycled item counts as gone, so callers get null for it.
    Item* GetSubItem() const override { return inner && !inner->ReCycled ? inner.Get() : nullptr; }
    void ExplodeByBlasterItem() override;
    void ChangeSorting(Sorting sorting) override;
    ItemLook GetLook() const override { return {.Inside = GetSubItem()}; }
    void PlayExplodeAudio() override { Kind->Resources.AudioClips[0].Play(); }
    void PlayOnExplodeStartedAnimation() override
    {
        ParticlePool::PlayParticle(*Kind->Resources.Particles[0], GetObject().Position());
    }

protected:
    Item* Covered() const override { return GetSubItem(); }

private:
    LifeRef<Item> inner;
    Vec3 innerScale = One;  // when it is free
};

const Template CageTemplate("Cage", [](Object& object) { AddShape(object.Add<CageItem>(), "items/cage"); });
const Template Opens =
    Effect("CageOpens", {Flash(1.8f, 0.2f, White), Bars(10, {Gold, DarkGold, White}), Sparkles(6, {White, Gold})});

// Without a RelativeContainer there is nothing to shrink, and innerScale stays One. Otherwise a
// cube of scale 1 is shown at 0.9 and a special item at 0.76.
void CageItem::SetInnerItem(Item& item)
{
    inner = item;
    if (CanCastShadowComponent* shadow = item.GetShadowCaster()) shadow->HideShadow();
    if (!item.RelativeContainer) return;
    innerScale = item.RelativeContainer->LocalScale();
    item.RelativeContainer->SetLocalScale(innerScale * (item.IsSpecialItem() ? InnerSpecialScale : InnerScale));
}

// Undoes the shrinking and stamps the item with the current frame as that of its master's
// explosion.
Item* CageItem::ExtractSubItem()
{
    Item* item = GetSubItem();
    if (!item) return nullptr;
    if (item->RelativeContainer) item->RelativeContainer->SetLocalScale(innerScale);
    item->MasterItemExplode = Clock::Frame();
    return item;
}

// Cell and item are fetched before the cage explodes, as they may be out of reach afterwards. The
// item is hit too only if it still exists and stands in that same cell, and its score is turned
// off first.
void CageItem::ExplodeByBlasterItem()
{
    Ref<Cell> cell = CurrentCell();
    LifeRef<Item> item = inner;
    CoverItem::ExplodeByBlasterItem();
    if (!item || !cell || item->CurrentCell() != cell.Get()) return;
    item->PreventRaiseScore();
    item->ExplodeByBlasterItem();
}

void CageItem::ChangeSorting(Sorting sorting)
{
    // The inner item goes first because it may settle on another sorting than the one asked for.
    // The bars then go 20 above the result: 100 for the item gives 120 for the cage.
    if (inner) {
        inner->ChangeSorting(sorting);
        sorting = inner->GetSorting();
    }
    CoverItem::ChangeSorting({sorting.LayerId, sorting.Order + BarsOrder});
}

}  // namespace

const ItemKind kinds::Cage{
    .Type = ItemType::Cage,
    .GoalPicture = "goals/cage",
    .Traits = {.Score = 0,
               .HurtByMatches = Matches::AnyColor,
               .Falls = false,
               .Tappable = false,
               .FitsInBubble = false,
               .TakesShadow = true},
    .Resources = {.Prefab = &CageTemplate, .Particles = {&Opens}, .AudioClips = {{AudioTag::ItemFrame}}},
};

}  // namespace game
