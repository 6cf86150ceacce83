#pragma once
#include <array>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/core/player/InventoryItemType.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// A booster that the player can take into the level.
class PrelevelDialogBooster : public Component {
public:
    void Init(InventoryItemType type, bool locked);
    InventoryItemType Type() const { return type; }
    bool IsSelected() const { return selected && !locked; }
    void SwitchBoosterStatus();
    /// Unless there is none.
    void Select();
    void UpdateBoosterCounts();

    Ref<SpriteRenderer> ButtonBack, Icon, Lock, CheckBox, Badge;
    Ref<TextRenderer> CountText, UnlockText;

private:
    void Show();
    void Beckon();

    InventoryItemType type = InventoryItemType::None;
    int count = 0;
    bool locked = false, selected = false;
    Tween punch;
};

/// Base of the dialogs that start a level: what is chosen here stands on the board when it begins.
class BoosterSelectDialog : public SimpleDialog {
public:
    static constexpr std::array BoosterTypes{InventoryItemType::Rocket, InventoryItemType::Bomb,
                                             InventoryItemType::DiscoBall};
    /// Boosters can be taken along after this level.
    static constexpr int UnlockedAfterLevel = 6;

    std::array<Ref<PrelevelDialogBooster>, BoosterTypes.size()> Boosters;

    void InitBoosters();
    void UpdateBoosterCounts();
    std::vector<ItemType> PopulateSelectedSpecialItems() const;
    /// Those of which the player still has some.
    void SelectBoosters(const std::vector<ItemType>& items);
    bool ShouldBeClosedOnSceneChange() const override { return false; }

protected:
    /// Adds the row of boosters.
    static void AddBoosters(BoosterSelectDialog& dialog, DialogPage& page);
};

}  // namespace game
