/*
 * Defines the dialogs around signing in and out and the map step that shows the result. The
 * question dialogs don't act themselves: they leave an action to run once they have closed, which
 * starts the work in LoginUtils. LoginUtils leaves its outcome in LatestEvent and Reward, which
 * the map step and the connected dialog use up.
 */
#include "game/social/network/SignInDialogs.h"

#include "game/map/dialogs/MessageDialogs.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/social/network/ConnectToFacebookCommand.h"
#include "game/social/network/LoginUtils.h"

namespace game {

const Template FacebookConnectFailedDialog =
    MessageDialog("FacebookConnectFailedDialog", "no_connection", "Connect", "ConnectFailed");
const Template FacebookLogoutSuccededDialog =
    MessageDialog("FacebookLogoutSuccededDialog", "message", "Disconnect", "Disconnected");
const Template FacebookLogoutFailedDialog =
    MessageDialog("FacebookLogoutFailedDialog", "no_connection", "Disconnect", "DisconnectFailed");

const Template FacebookConnectedDialog::Prefab = DialogTemplate<FacebookConnectedDialog>(
    "FacebookConnectedDialog", [](FacebookConnectedDialog& dialog, DialogPage& page) {
        page.Title("Connected", "green");
        page.CloseButton();
        page.Picture("characters/pemko", {2.7f, 2.97f});
        page.Text("ConnectedMessage", "body", {}, 3);
        Screen reward = page.Row(0.1f);
        reward.Picture("ui/icon_coin", {0.9f, 0.9f});
        reward.Value(std::to_string(ConnectToFacebookCommand::FacebookConnectReward), "headline");
        // Kept so that DialogCreated can hide the whole row when there is no reward.
        dialog.Reward = reward.GetObject();
        page.Button("Continue", "green", Call(dialog, &Dialog::Close));
    });

void FacebookConnectedDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    // The row is for a first connection only; with an amount of 0 it is hidden. Fitting the frame
    // comes afterwards, as hiding the row changes the height that is needed.
    Reward->SetActive(LoginUtils::Reward.Amount() > 0);
    GetObject().Get<DialogFrame>()->Fit();
}

void FacebookConnectedDialog::OnDialogClosed()
{
    constexpr int Coins = 10;
    SimpleDialog::OnDialogClosed();
    // Taking the coins out leaves Reward empty, so a later dialog shows no reward and the same
    // coins don't fly twice.
    CoinsOnTheWay coins = std::exchange<CoinsOnTheWay>(LoginUtils::Reward, {});
    auto* map = MapUIAnimationController::InstanceOrNull();
    // The inventory got its coins when the command succeeded. In a scene without the map only the
    // animation is left out.
    if (map && coins.Amount() > 0) map->StartCoinCollectAnimation(std::move(coins), Coins, {});
}

const Template FacebookLogoutConfirmation::Prefab = DialogTemplate<FacebookLogoutConfirmation>(
    "FacebookLogoutConfirmationDialog", [](FacebookLogoutConfirmation& dialog, DialogPage& page) {
        page.Title("Disconnect", "red");
        page.CloseButton();
        page.Picture("dialogs/pemko_sad", {2.7f, 2.97f});
        page.Text("DisconnectQuestion", "body", {}, 3);
        Weighty::Mark(page.Button("Disconnect", "red", Call(dialog, &FacebookLogoutConfirmation::LogoutFromFacebook)));
    });

void FacebookLogoutConfirmation::LogoutFromFacebook()
{
    // Set before closing, because closing is what sets it off. The sign-out then begins with this
    // dialog gone, and its loading screen or failure dialog doesn't meet it.
    OnDialogClosedAction = LoginUtils::StartLogout;
    Close();
}

const Template FacebookNotConnectedDialog::Prefab = DialogTemplate<FacebookNotConnectedDialog>(
    "FacebookNotConnectedDialog", [](FacebookNotConnectedDialog& dialog, DialogPage& page) {
        page.Title("Connect");
        page.CloseButton();
        page.Picture("characters/pemko", {2.7f, 2.97f});
        page.Text("NotConnectedMessage", "body", {}, 3);
        page.Button("Connect", "blue", Call(dialog, &FacebookNotConnectedDialog::ConnectToFacebook));
    });

void FacebookNotConnectedDialog::ConnectToFacebook()
{
    // Static, so that the lambda can use it without a capture after this function has returned.
    static constexpr const char* Referrer = "fail";
    OnDialogClosedAction = [] { LoginUtils::StartLogin(Referrer, FacebookDialogRequest::LoginInOk); };
    Close();
}

// Gives false at once when there is nothing to tell, and true after a dialog has been shown and
// closed. NoSceneLoad falls under the default too, since that sign-in is told in its own scene.
RoutineFor<bool> FacebookStatusAnimation::Process(bool, bool)
{
    const Template* told = nullptr;
    switch (LoginUtils::LatestEvent) {
        case FacebookDialogRequest::LoginInOk:
            told = &FacebookConnectedDialog::Prefab;
            break;
        case FacebookDialogRequest::LogOutOk:
            told = &FacebookLogoutSuccededDialog;
            break;
        default:
            co_return false;
    }
    // The event stays set while the dialog is open, so a map entered anew in that time tells it
    // again.
    co_await UntilClosed(DialogManager::Instance().ShowDialog(*told));
    // Not before: the map may have been entered anew meanwhile.
    LoginUtils::LatestEvent = FacebookDialogRequest::None;
    co_return true;
}

}  // namespace game
