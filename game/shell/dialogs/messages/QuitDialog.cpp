/*
 * Asks for confirmation before quitting: the red answer ends the game through the device at once,
 * without closing the dialog first, and the green one just closes the dialog.
 */
#include "game/shell/dialogs/messages/QuitDialog.h"

#include "engine/device/Device.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

const Template QuitDialog::Prefab = DialogTemplate<QuitDialog>("QuitDialog", [](QuitDialog& dialog, DialogPage& page) {
    page.Title("QuitTitle");
    page.HeaderPicture("dialogs/header_quit");
    page.CloseButton();
    page.Picture("dialogs/tazlo_sad");
    page.Text("QuitMessage", "body", {}, 2);
    Screen answers = page.Row();
    answers.Button("Quit", "red", Call(dialog, &QuitDialog::Quit));
    answers.Button("Stay", "green", Call(dialog, &Dialog::Close));
});

void QuitDialog::Quit()
{
    Device::Quit();
}

}  // namespace game
