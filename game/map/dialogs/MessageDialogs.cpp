/*
 * Makes simple message dialogs from one shared recipe of title, header picture, text and a button
 * that closes. Each message is a constant template that differs in its name, picture and terms,
 * and registering stores the addresses of these constants in the dialog library.
 */
#include "game/map/dialogs/MessageDialogs.h"

#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

Template MessageDialog(const char* name, const char* header, const char* title, const char* text)
{
    // The lambda keeps copies of the pointers, not of the characters, so header, title and text
    // must outlive the template. String literals do.
    return Template(name, [=](Object& object) {
        auto& dialog = object.Add<DefaultDialog>();
        DialogPage page(dialog, "dialog", DialogPage::UsualWidth);
        page.Title(title);
        page.HeaderPicture(std::string("dialogs/header_") + header);
        page.CloseButton();
        page.Text(text, "body", {}, 3);
        page.Button("Continue", "green", Call(dialog, &Dialog::Close));
    });
}

namespace {

// The library points at these objects, so they have to stay at namespace scope; a local template
// would leave it with a dangling pointer.
const Template MoreLevels = MessageDialog("MoreLevelsDialog", "more_levels", "MoreLevelsTitle", "MoreLevelsMessage"),
               LifeHack = MessageDialog("LifeHackDialog", "clock", "LifeHackTitle", "LifeHackMessage"),
               Delivered = MessageDialog("PurchaseRetryCompletedDialog", "thank_you", "PurchaseDeliveredTitle",
                                   "PurchaseDeliveredMessage"),
               NotBought =
                   MessageDialog("PurchaseFailedDialog", "purchase_failed", "PurchaseFailedTitle", "PurchaseFailedMessage"),
               NoConnection = MessageDialog("NoConnectionDialog", "no_connection", "NoConnection", "NoConnectionMessage"),
               NotSaved = MessageDialog("NotSavedDialog", "support", "NotSavedTitle", "NotSavedMessage"),
               SupportSuccess = MessageDialog("SupportSuccessDialog", "support", "Support", "SupportSent"),
               SupportFailed = MessageDialog("SupportFailedDialog", "support", "Support", "SupportNotSent");

}  // namespace

// Has to run before one of these library entries is used, since the constants don't enter
// themselves.
void RegisterMessageDialogs()
{
    DialogLibrary::MoreLevelsDialog = &MoreLevels;
    DialogLibrary::LifeHackDialog = &LifeHack;
    DialogLibrary::PurchaseRetryCompletedDialog = &Delivered;
    DialogLibrary::PurchaseFailedDialog = &NotBought;
    DialogLibrary::NoConnectionDialog = &NoConnection;
    DialogLibrary::NotSavedDialog = &NotSaved;
    DialogLibrary::SupportSuccessDialog = &SupportSuccess;
    DialogLibrary::SupportFailedDialog = &SupportFailed;
}

}  // namespace game
