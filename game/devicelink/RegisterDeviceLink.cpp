/*
 * Points the dialog library's entry at the device dialog's template, so that the dialog can be
 * reached through the library.
 */
#include "game/devicelink/RegisterDeviceLink.h"

#include "game/devicelink/LinkDeviceDialogs.h"
#include "game/shell/dialogs/DialogLibrary.h"

namespace game {

void RegisterDeviceLink()
{
    DialogLibrary::LinkDeviceDialog = &LinkDeviceDialog::Prefab;
}

}  // namespace game
