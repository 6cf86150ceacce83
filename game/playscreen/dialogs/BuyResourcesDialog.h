/*
 * Declares a dialog that a caller sets up with one item and a callback; both are kept in the
 * dialog, beside two flags that start out false for each new dialog.
 */
#pragma once
#include <functional>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/dialogs/Prices.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Sells a few of one booster for coins.
class BuyResourcesDialog : public SimpleDialog, public IBuyResourcesDialog {
public:
    static const Template Prefab;

    void SetResourceItem(InventoryItemType item, std::function<void(InventoryItemType)> closed) override;
    void AddResources();
    void OnDialogClosed() override;

    Ref<SpriteRenderer> InventoryItemImage;
    Ref<TextRenderer> TitleText, ContentText, CostText, CountText;

private:
    // Static, so it can work only from the item passed in and not from what the dialog holds.
    static bool Buy(InventoryItemType item);

    InventoryItemType item = InventoryItemType::None;
    std::function<void(InventoryItemType)> onClosed;
    bool itemsAdded = false, needsToBuyCoins = false;
};

}  // namespace game
