#pragma once
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/board/level/Level.h"
#include "game/board/look/Sorting.h"
#include "game/board/turn/ExplodeReason.h"
#include "game/items/base/ItemKind.h"
#include "game/levelfile/rules/ItemDescription.h"

namespace game {

class CanCastShadowComponent;
class CollectAnimation;
class FakeItem;
class FallAnimation;
class FallListener;
class Item;
class SpecialItem;

/// What a player sees of a piece besides its kind and its layers.
struct ItemLook {
    /// Several for a crate with bottles.
    std::vector<MatchType> Colors;
    /// Where it points: "up", "left"... or "horizontal", "vertical" for what flies both ways.
    std::string_view Direction;
    /// Only of what opens and closes.
    std::optional<bool> IsOpen;
    /// Behind its bars.
    const Item* Inside = nullptr;
};

/// Every piece that can stand on the board. The board asks it what may be done with it, delivers hits through
/// `TryExplode`, and ends it through `StartExplode`, `StartCollect` or `StartCollectToItem`.
///
/// Most of the answers come from the traits of its `ItemKind`. A class of its own is for what changes during play, and
/// usually overrides no more than `Setup` and `OnItemCreated` (how it begins), `TryExplode` (what a hit does),
/// `PlayOnExplodeStartedAnimation` and `ChangeSorting` (what is seen). The rest is there for single kinds.
class Item : public Component {
public:
    // Its place. This and `Cell::CurrentItem` always agree, whichever is set.
    Cell* CurrentCell() const { return currentCell.Get(); }
    virtual void SetCurrentCell(Cell* cell);
    virtual void OnCellChanged();
    /// In the other cells of a piece larger than one; they move and leave with it.
    std::vector<Ref<FakeItem>> FakeItems;

    // Its life.
    /// Reads from the description what makes a variant: colour, layers, direction. The first call on a new item.
    virtual void Setup(const ItemDescription&) {}
    virtual void AfterPoolInit();
    virtual void OnItemCreated(Level& level);
    /// All items of a new board stand, this one in that cell, perhaps in a cage: touching tiles link up.
    virtual void OnBoardBuilt(Cell&) {}
    virtual void OnBeforeRemove();
    /// The end of every road: back to the pool, or destroyed.
    virtual void RemoveSelf();
    void OnBeforeNewLevel() { CurrentLevel = nullptr; }

    Level* CurrentLevel = nullptr;  // cleared before the level goes
    bool IsActive = true;           ///< no cell item lies over it
    bool ReCycled = false;          ///< has left the board; its cell counts as empty
    bool FilledNewly = false;       ///< dropped in from above and has not landed yet
    bool IsFalling = false;
    int LatestExplode = 0;      ///< frame of the last hit taken
    int MasterItemExplode = 0;  ///< frame in which a container released it: neighbours do not hit it then
    ExplodeReason ToBeExplodedBy = ExplodeReason::None;
    /// Run once when it leaves the board.
    std::vector<std::function<void()>> CleanUpResources;

    // What it is.
    /// Set by the factory before anything else.
    const ItemKind* Kind = &ItemKind::Plain;
    virtual ItemType GetItemType() const { return Kind->Type; }
    virtual MatchType GetMatchType() const { return MatchType::None; }
    virtual bool IsSpecialItem() const { return false; }

    // What may be done with cubes alone.
    bool CanBeMatchable() const { return Kind->Traits.IsCube; }
    bool CanShuffle() const { return Kind->Traits.IsCube; }
    bool CanBePaint() const { return Kind->Traits.IsCube; }
    bool CanBeCapturedByJelly() const { return Kind->Traits.IsCube; }
    bool CanBeReplacedByPreLevelBooster() const { return Kind->Traits.IsCube; }

    // What may be done with it.
    virtual bool CanFall() const { return Kind->Traits.Falls; }
    virtual bool CanBeTapped() const { return Kind->Traits.Tappable; }
    virtual bool CanBeInsideBubble() const { return Kind->Traits.FitsInBubble; }
    virtual bool CanBeEffectedByDiscoBall() const { return Kind->Traits.HurtByDiscoBalls; }
    virtual bool CanBeCollectedWithAnimation() const { return Kind->Traits.FliesToGoal; }
    virtual bool CanBeExplodedBySpecialItem() const { return Kind->Traits.HurtBySpecials; }
    virtual bool CanBeExplodedByBlaster() const { return Kind->Traits.HurtByBlasters; }
    virtual bool CanBeExplodedByBooster() const { return Kind->Traits.HurtByBoosters; }
    virtual bool BoosterAnvilCanBeUsed() const { return true; }
    virtual bool BoosterBoxingGloveCanBeUsed() const { return true; }
    virtual bool BoosterHammerCanBeUsed() const { return Kind->Traits.HurtByHammer; }
    /// A neighbour of that colour exploded in a match: does that hit this one too?
    virtual bool CanExplodeDueToExplodeInNeigbour(MatchType color) const;
    /// The colour of the groups that hurt it, for kinds that only their own colour hurts.
    virtual MatchType GetWeakColor() const { return MatchType::None; }

    // Hits.
    /// Takes at most one hit a frame unless forced. Items with layers absorb it here and answer false.
    virtual bool TryExplode(bool forceSameFrame);
    /// A hit on one cell of a piece larger than one; `part` is what stands there.
    virtual bool ExplodeBy(Item& /*part*/, bool forceSameFrame) { return TryExplode(forceSameFrame); }
    /// Just before the hit of a special item (null for boosters and fireworks), with the side it comes from.
    virtual void InformToBeExplodedBySpecialItem(SpecialItem*, Direction) {}
    /// Just before the hit of a group beside it.
    virtual void InformToBeExplodedByMatch(MatchType) {}
    /// But the last: the next hit removes it whole.
    virtual void RemoveAllLayers() {}
    virtual int GetLayerCount() const { return 1; }
    virtual void ExplodeByBlasterItem();
    /// What it held: handed out right after an accepted hit, then placed in its cell.
    virtual Item* ExtractSubItem() { return nullptr; }
    virtual void OnSubItemCreated() {}
    virtual Item* GetSubItem() const { return nullptr; }

    // Score.
    virtual int GetScore() const { return Kind->Traits.Score; }
    virtual bool CanRaiseScore() const { return canRaiseScoreOnExplode; }
    virtual bool CanGenerateScoreOnEachTryExplode() const { return Kind->Traits.PaysEachHit; }
    virtual bool CanGenerateScoreWithoutExplode() const { return false; }
    virtual bool CanGenerateScoreThisTurn() const { return true; }
    void PreventRaiseScore() { canRaiseScoreOnExplode = false; }
    void AllowRaiseScore() { canRaiseScoreOnExplode = true; }

    // Each piece counts once on the board, until it leaves by whatever road.
    void CountOn();
    virtual void CountOff();

    // How it leaves.
    virtual void StartExplode();
    virtual void StartCollect();
    void StartCollectToItem(Cell* referenceCell, bool isSpecialItem);
    virtual CollectAnimation* GetCollectItem();
    virtual void PlayExplodeAudio();
    virtual void PlayOnExplodeStartedAnimation();

    // Falls.
    virtual void OnFallUpdated() {}
    virtual void OnFallEnded() {}
    virtual void ReactToUpperFall() {}
    void AppendFallAnimation(Cell& target);
    FallAnimation* CurrentFallAnimation() const;

    // Looks.
    virtual ItemLook GetLook() const;
    virtual void ChangeSorting(Sorting sorting) = 0;
    virtual Sorting GetSorting() const = 0;
    virtual void BringToFront() {}
    virtual void SendToBack() {}
    virtual void UpdateView() {}
    virtual void PlayWrongMove();
    virtual bool CanCastShadow() const { return Kind->Traits.CastsShadow; }
    virtual bool CanShadowDrop() const { return Kind->Traits.TakesShadow; }
    CanCastShadowComponent* GetShadowCaster() const;
    void DoShuffleAnimation(Cell& target, Cell& old);
    /// Ends the wobble of a wrong move and a running fall.
    void StopOtherAnimations();

    // Fireworks choose targets by priority: the lowest first, -1 never.
    int IncomingFireworksRocketCount = 0;
    virtual int GetFireworksPriority() const;
    virtual int SelectedByFireworks();
    virtual void HitByFireworks();
    /// Null: the rocket aims at the cell.
    virtual Item* GetFireworksTarget() { return this; }
    virtual Vec3 GetFireworksPositionOffset() const { return {}; }

    // On the cell-item layer only.
    virtual Cell* GetMasterCell() const { return nullptr; }
    virtual void SetMasterCell(Cell&) {}
    virtual void UpdateOnFallBehind() {}
    virtual void OnCellGridChange(MorvexGrid&) {}
    /// To the item below, when the cell item took a hit.
    virtual void OnCellItemExploded() {}

    /// Set by the template: what a wrong move turns and scales, and the landing's squash.
    Ref<Object> RelativeContainer;
    Ref<game::FallListener> FallListener;

protected:
    /// A booster's hit that the item survives pays nothing by itself: for kinds that pay it all the same.
    static void RaiseScoreOfBooster(Item& hit);

    bool canRaiseScoreOnExplode = true;

private:
    /// The end of all three ways to leave.
    void Disappear();

    bool countedOnBoard = false;
    Ref<Cell> currentCell;
    Ref<FallAnimation> fallAnimation;
    Tween wobble;
};

/// Interfaces that some kinds have besides.
struct IComboItem {
    virtual ~IComboItem() = default;
    virtual void AddScore(int score) = 0;
    /// The special items that joined; read within the call.
    virtual void SetComboGroup(const MatchGroup& group) = 0;
};
/// Holds another item until it is broken open: cages and walls.
struct IContainerItem {
    virtual ~IContainerItem() = default;
    virtual void SetInnerItem(Item& item) = 0;
};
struct ICanBePaint {
    virtual ~ICanBePaint() = default;
    virtual void Paint(MatchType color) = 0;
};
struct ICanExplodeAtLeast2 {
    virtual ~ICanExplodeAtLeast2() = default;
    virtual void CheckIfExtraExplodeNeeded() = 0;
    virtual void MarkShouldExplodeAtLeast2() = 0;
};

}  // namespace game
