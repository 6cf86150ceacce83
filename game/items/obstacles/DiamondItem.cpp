/*
 * Puts a diamond into a safe whose one flag, isOpen, decides the layer count, the picture and
 * whether a hit takes it. Setup reads the flag from the level's tile, OnItemCreated enters the
 * item in the level's list of those aware of explosions, and ExplosionOccured flips the flag.
 * TryExplode lets the base class decide first and then turns the hit down if the safe is shut,
 * unless a booster caused it.
 */
#include "engine/core/Clock.h"
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

/// In a safe that opens and closes after every turn. Only an open one can be taken; boosters break it open.
class DiamondItem : public LayeredItem, public IExplodeAware {
public:
    void Setup(const ItemDescription& description) override;
    void OnItemCreated(Level& level) override;
    void ExplosionOccured(int movesLeft) override;
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return isOpen ? 1 : -1; }
    void RemoveAllLayers() override { isOpen = true; }
    void UpdateView() override;
    ItemLook GetLook() const override { return {.IsOpen = isOpen}; }

private:
    bool isOpen = false;
};

const Template DiamondTemplate = LayeredItemTemplate<DiamondItem>("Diamond", kinds::Diamond);
const Template DiamondTaken = Effect("DiamondTaken", {Flash(1.8f, 0.25f, Color::Rgb(0xBFF4FF)),
                                                      RockChips(7, {Color::Rgb(0x8FA3C8), Color::Rgb(0xD5E0F5)}),
                                                      Sparkles(8, {White, Color::Rgb(0x9CF0FF)})});

}  // namespace

const ItemKind kinds::Diamond{
    .Type = ItemType::Diamond,
    .GoalPicture = "goals/diamond",
    .GoalPictureScale = 1.5f,
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .TakesShadow = true, .FliesToGoal = true},
    .Layers = {{"items/diamond_open", {AudioTag::ItemDiamond2}, &DiamondTaken}},
    .Resources = {.Prefab = &DiamondTemplate,
                  .AudioClips = {{AudioTag::ItemDiamond1}},
                  .Sprites = {"items/diamond_closed", "items/diamond_open"}},
};

void DiamondItem::Setup(const ItemDescription& description)
{
    LayeredItem::Setup(description);
    isOpen = description.TiledEditorId == TiledEditorId::DiamondOpen;
    // The flag is known only after the base Setup, so the picture has to be chosen here.
    UpdateView();
}

void DiamondItem::OnItemCreated(Level& level)
{
    LayeredItem::OnItemCreated(level);
    level.ExplodeAwareItem.push_back(*this);
}

void DiamondItem::UpdateView()
{
    // The flag serves as the index: false takes the closed picture and true the open one, so the
    // order of Sprites in the kind matters.
    CurrentSpriteRenderer->sprite = PictureOf(Kind->Resources.Sprites[isOpen]);
}

void DiamondItem::ExplosionOccured(int)
{
    Cell* cell = CurrentCell();
    // The safe keeps its state when the diamond has no cell, when its cell holds a cell item, or
    // when MasterItemExplode is the current frame.
    if (!cell || cell->HasCellItem() || MasterItemExplode == Clock::Frame()) return;
    isOpen = !isOpen;
    UpdateView();
    Kind->Resources.AudioClips[0].Play();
    Tween::PunchScale(*RelativeContainer, {0.12f, 0.12f}, 0.3f, 4);
}

bool DiamondItem::TryExplode(bool forceSameFrame)
{
    if (!LayeredItem::TryExplode(forceSameFrame)) return false;
    // A disco ball counts no more than a hit without a reason: neither opens a shut safe.
    bool byBooster = ToBeExplodedBy != ExplodeReason::None && ToBeExplodedBy != ExplodeReason::Disco;
    // Used up here, so that the same reason cannot make a later hit count as a booster's;
    // `byBooster` keeps the answer for the return.
    if (byBooster) ToBeExplodedBy = ExplodeReason::None;
    return isOpen || byBooster;
}

}  // namespace game
