#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/core/player/InventoryItemType.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Presents a booster that the player has just got.
class BoosterUnlockedDialog : public SimpleDialog {
public:
    static const Template Prefab;

    void SetResourceItem(InventoryItemType item);
    void PlayDialogInAnimation() override;

    Ref<SpriteRenderer> InventoryItemImage, Glow;
    Ref<TextRenderer> TitleText, DescriptionText;
};

}  // namespace game
