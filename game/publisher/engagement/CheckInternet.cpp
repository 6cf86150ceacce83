/*
 * Checks the connection once, after the map is first entered, and shows a dialog whose closing
 * quits the game. MapEntered starts the routine, which waits before it asks.
 */
#include "game/publisher/engagement/CheckInternet.h"

#include "engine/device/Device.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/identity/Constants.h"
#include "game/core/tasks/Task.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {

Routine Check()
{
    co_await Constants::OneSecond;
    // Asked after the wait, so a connection made within that second counts.
    if (!NetworkHelper::IsThereConnection()) DialogManager::Instance().ShowDialog(NeedsNetworkDialog::Prefab);
}

}  // namespace

const Template NeedsNetworkDialog::Prefab =
    DialogTemplate<NeedsNetworkDialog>("NeedsNetworkDialog", [](NeedsNetworkDialog& dialog, DialogPage& page) {
        page.Title("NoConnection");
        page.HeaderPicture("dialogs/header_no_connection");
        page.Text("NeedsNetwork", "body", {}, 3);
        page.Button("Close", "blue", Call(dialog, &Dialog::Close));
    });

void NeedsNetworkDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    Device::Quit();
}

void CheckInternet::MapEntered()
{
    const bool playsOffline = NetworkHelper::ServerAddress().empty();
    // The exchange comes first, so the first entry uses up the check even in a game without a
    // server address.
    if (!std::exchange(checked, true) && !playsOffline) Task(Check(), true);
}

}  // namespace game
