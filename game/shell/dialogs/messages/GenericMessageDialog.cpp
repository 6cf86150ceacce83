/*
 * Builds a message dialog that keeps its title and message renderers, so that whoever shows it can
 * set the words afterwards, and runs an optional action once it has closed.
 */
#include "game/shell/dialogs/messages/GenericMessageDialog.h"

#include "game/shell/dialogs/DialogPage.h"

namespace game {

const Template GenericMessageDialog::Prefab =
    DialogTemplate<GenericMessageDialog>("GenericMessageDialog", [](GenericMessageDialog& dialog, DialogPage& page) {
        dialog.Title = page.Title("");
        page.HeaderPicture("dialogs/header_message");
        page.CloseButton();
        dialog.Message = page.Value("", "body", {}, 4);
        page.Button("Continue", "green", Call(dialog, &Dialog::Close));
    });

void GenericMessageDialog::OnDialogClosed()
{
    if (ActionToPerformOnClose) ActionToPerformOnClose();
}

}  // namespace game
