/*
 * Thanks for a purchase and, once closed, passes the bought item to the callback given to Init.
 */
#include "game/map/dialogs/PurchaseSuccessDialog.h"

#include "game/shell/dialogs/DialogPage.h"

namespace game {

const Template PurchaseSuccessDialog::Prefab =
    DialogTemplate<PurchaseSuccessDialog>("PurchaseSuccessDialog", [](PurchaseSuccessDialog& dialog, DialogPage& page) {
        page.Title("PurchaseDeliveredTitle", "green");
        page.CloseButton();
        page.Picture("ui/icon_coins", {2.6f, 2.25f});
        page.Text("PurchaseDeliveredMessage", "body", {}, 2);
        page.Button("Continue", "wideGreen", Call(dialog, &Dialog::Close));
    });

void PurchaseSuccessDialog::Init(InventoryItemType bought, std::function<void(InventoryItemType)> completed)
{
    item = bought;
    onComplete = std::move(completed);
}

// Runs the callback after the base class has done its own closing. Without Init the callback is
// empty and is skipped, because calling an empty std::function throws.
void PurchaseSuccessDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    if (onComplete) onComplete(item);
}

}  // namespace game
