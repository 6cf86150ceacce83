/*
 * Shows a dialog whose one button opens the store, and hands `NativeDialogs` the functions that
 * show and close it.
 */
#include "game/shell/dialogs/ForceUpdateDialog.h"

#include "engine/device/Device.h"
#include "game/core/identity/Constants.h"
#include "game/core/outward/NativeDialogs.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {
Ref<ForceUpdateDialog> shown;
}

const Template ForceUpdateDialog::Prefab =
    DialogTemplate<ForceUpdateDialog>("ForceUpdateDialog", [](ForceUpdateDialog& dialog, DialogPage& page) {
        page.Title("ForceUpdateTitle");
        page.Text("ForceUpdateMessage", "body", {}, 3);
        page.Button("ForceUpdateButton", "green", Call(dialog, &ForceUpdateDialog::OpenStore));
    });

void ForceUpdateDialog::Register()
{
    NativeDialogs::showForceUpdate = [] {
        DialogManager::Instance().WaitDialogLibraryAndTakeAction([] {
            // Tested when the action runs, not when it is asked for: several requests may have
            // waited for the library, and the first one's dialog then serves them all. Once that
            // dialog is destroyed, a new request can show another.
            if (!shown) shown = DialogManager::Instance().ShowDialog<ForceUpdateDialog>(Prefab);
        });
    };
    NativeDialogs::hideForceUpdate = [] {
        if (shown) shown->Close();
    };
}

void ForceUpdateDialog::OpenStore()
{
    Device::OpenUrl(Constants::StoreUrlString());
}

}  // namespace game
