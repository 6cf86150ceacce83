#pragma once
#include "game/items/base/SpriteBasedItem.h"
#include "game/playscreen/animations/MoveToSpecialItemAnimation.h"

namespace game {

/// The colour cube: the piece that forms groups.
class SolidColorItem : public SpriteBasedItem, public ICanBePaint {
public:
    void Setup(const ItemDescription& description) override;
    void SetupItem(ItemType type);
    void Paint(MatchType color) override;
    /// Shows which special item its group would make; None shows the plain cube.
    void UpdateSprites(ItemType special);
    /// Without forgetting the hint.
    void ShowPlainPicture();
    bool IsHinted() const { return isHinted; }
    /// Flies into the cell where a special item forms.
    Tween MoveToSpecialItem(Cell& target);

    ItemType GetItemType() const override { return itemType; }
    MatchType GetMatchType() const override { return matchType; }
    void OnBeforeRemove() override;
    void AfterPoolInit() override;
    void OnItemCreated(Level& level) override;
    void OnFallUpdated() override;
    int GetFireworksPriority() const override;
    Item* GetFireworksTarget() override;
    void PlayOnExplodeStartedAnimation() override;

    Ref<SpriteRenderer> GlowSpriteRenderer;

private:
    ItemType itemType = ItemType::SolidColor1;
    MatchType matchType = MatchType::None;
    ItemType shownSpecial = ItemType::None;
    bool isHinted = false;
    bool wasInBubbleWhenFireworksTargeted = false;
    MoveToSpecialItemAnimation moveToSpecialItem;
};

}  // namespace game
