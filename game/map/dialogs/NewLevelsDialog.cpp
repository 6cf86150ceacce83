/*
 * Tells the player that new levels need an update, and its main button opens the store page and
 * closes the dialog.
 */
#include "game/map/dialogs/NewLevelsDialog.h"

#include "engine/device/Device.h"
#include "game/core/identity/Constants.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

const Template NewLevelsDialog::Prefab =
    DialogTemplate<NewLevelsDialog>("NewLevelsDialog", [](NewLevelsDialog& dialog, DialogPage& page) {
        // Title and message are kept in the dialog's fields, while the other parts need no later
        // access.
        dialog.Title = page.Title("NewLevelsTitle");
        page.HeaderPicture("dialogs/header_new_levels");
        page.CloseButton();
        dialog.Message = page.Text("NewLevelsMessage", "body", {}, 2);
        page.Button("ForceUpdateButton", "wideGreen", Call(dialog, &NewLevelsDialog::UpdateClicked));
    });

void NewLevelsDialog::UpdateClicked()
{
    Device::OpenUrl(Constants::StoreUrlString());
    Close();
}

}  // namespace game
