#include "game/map/dialogs/MessageDialogs.h"

#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

Template MessageDialog(const char* name, const char* picture, const char* title, const char* text)
{
    return Template(name, [=](Object& object) {
        auto& dialog = object.Add<DefaultDialog>();
        DialogPage page(dialog, "dialog", DialogPage::UsualWidth);
        page.Title(title);
        page.CloseButton();
        page.Picture(picture, {2.7f, 2.97f});
        page.Text(text, "body", {}, 3);
        page.Button("Continue", "green", Call(dialog, &Dialog::Close));
    });
}

namespace {

const Template MoreLevels =
                   MessageDialog("MoreLevelsDialog", "characters/rudno", "MoreLevelsTitle", "MoreLevelsMessage"),
               LifeHack = MessageDialog("LifeHackDialog", "dialogs/tazlo_sad", "LifeHackTitle", "LifeHackMessage"),
               Delivered = MessageDialog("PurchaseRetryCompletedDialog", "characters/pemko", "PurchaseDeliveredTitle",
                                         "PurchaseDeliveredMessage"),
               NotBought = MessageDialog("PurchaseFailedDialog", "dialogs/pemko_sad", "PurchaseFailedTitle",
                                         "PurchaseFailedMessage"),
               NoConnection =
                   MessageDialog("NoConnectionDialog", "dialogs/tazlo_sad", "NoConnection", "NoConnectionMessage"),
               NotSaved = MessageDialog("NotSavedDialog", "dialogs/tazlo_sad", "NotSavedTitle", "NotSavedMessage"),
               SupportSuccess = MessageDialog("SupportSuccessDialog", "characters/rudno", "Support", "SupportSent"),
               SupportFailed = MessageDialog("SupportFailedDialog", "dialogs/tazlo_sad", "Support", "SupportNotSent");

}  // namespace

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
