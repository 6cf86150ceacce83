/*
 * Declares the booster offer. The dialog itself lasts only until the player decides; the sale runs
 * in a static routine that may open the offer again.
 */
#pragma once
#include <functional>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Sells a few of one booster for coins.
class BuyResourcesDialog : public SimpleDialog, public IBuyResourcesDialog {
public:
    static const Template Prefab;

    // `closed` receives the booster bought directly, or None when the player declines or had to
    // visit the shop first.
    void SetResourceItem(InventoryItemType item, std::function<void(InventoryItemType)> closed) override;
    void AddResources();
    void OnDialogClosed() override;

    Ref<SpriteRenderer> InventoryItemImage;
    Ref<TextRenderer> TitleText, ContentText, CostText, CountText;

private:
    using Closed = std::function<void(InventoryItemType)>;
    static void Offer(InventoryItemType item, Closed closed);
    static Routine Sell(InventoryItemType item, Closed closed);

    InventoryItemType item = InventoryItemType::None;
    Closed onClosed;
    // Tells OnDialogClosed whether the buy button or something else closed the dialog.
    bool isWanted = false;
};

}  // namespace game
