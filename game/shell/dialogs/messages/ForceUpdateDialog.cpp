/*
 * Shows and withdraws the demand to update, as the core asks. Register installs both handlers;
 * they share the wish in isWanted and the dialog in shownUpdate, since the wish can come before
 * dialogs can be shown. The button opens the store and leaves the dialog standing.
 */
#include "game/shell/dialogs/messages/ForceUpdateDialog.h"

#include "engine/device/Device.h"
#include "game/core/PerStart.h"
#include "game/core/identity/Constants.h"
#include "game/core/outward/NativeDialogs.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {
Ref<ForceUpdateDialog> shownUpdate;
PerStart<bool> isWanted = false;  // the scene may have no dialogs yet
}  // namespace

const Template ForceUpdateDialog::Prefab =
    DialogTemplate<ForceUpdateDialog>("ForceUpdateDialog", [](ForceUpdateDialog& dialog, DialogPage& page) {
        page.Title("ForceUpdateTitle");
        page.HeaderPicture("dialogs/header_update");
        page.Text("ForceUpdateMessage", "body", {}, 3);
        page.Button("ForceUpdateButton", "green", Call(dialog, &ForceUpdateDialog::OpenStore));
    });

void ForceUpdateDialog::Register()
{
    NativeDialogs::showForceUpdate = [] {
        isWanted = true;
        DialogManager::Instance().WaitDialogLibraryAndTakeAction([] {
            // The wait can outlast the wish, so it is checked again here. Two requests during one
            // wait run this twice, and the second finds the dialog already shown.
            if (isWanted && !shownUpdate) shownUpdate = DialogManager::Instance().ShowDialog<ForceUpdateDialog>(Prefab);
        });
    };
    NativeDialogs::hideForceUpdate = [] {
        isWanted = false;
        if (!shownUpdate) return;
        if (DialogManager::Instance().GetActiveDialog() == shownUpdate.Get())
            shownUpdate->Close();
        else  // it waits below another one
            shownUpdate->GetObject().DestroyNow();
    };
}

void ForceUpdateDialog::OpenStore()
{
    Device::OpenUrl(Constants::StoreUrlString());
}

}  // namespace game
