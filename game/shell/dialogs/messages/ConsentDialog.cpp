/*
 * Shows the consent dialog when the core asks for it. Register hands Show to the core; Show opens
 * one dialog from the template and then fills in its two addresses, which the link buttons read
 * when tapped. The links leave the dialog open, while Accept closes it and reports the agreement.
 */
#include "game/shell/dialogs/messages/ConsentDialog.h"

#include "engine/device/Device.h"
#include "game/core/account/ConsentHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {
Ref<ConsentDialog> shownConsent;
}

const Template ConsentDialog::Prefab =
    DialogTemplate<ConsentDialog>("ConsentDialog", [](ConsentDialog& dialog, DialogPage& page) {
        page.Title("ConsentTitle");
        page.HeaderPicture("dialogs/header_consent");
        page.Text("ConsentContent", "body", {}, 4);
        Screen links = page.Row();
        // Reads the address at the tap, not now: Show sets it after the template has run.
        links.Button("ConsentTerms", "blue", [self = Ref(dialog)] { self->Open(self->TermsUrl); });
        links.Button("ConsentPrivacy", "blue", [self = Ref(dialog)] { self->Open(self->PrivacyUrl); });
        page.Button("ConsentOkButton", "wideGreen", Call(dialog, &ConsentDialog::Accept));
    });

void ConsentDialog::Register()
{
    NativeDialogs::showConsent = Show;
}

void ConsentDialog::Show(const ConsentTexts& texts)
{
    if (shownConsent) return;
    shownConsent = DialogManager::Instance().ShowDialog<ConsentDialog>(Prefab);
    // Without a dialog the reference stays empty, so the next request tries again.
    if (!shownConsent) return;
    shownConsent->TermsUrl = texts.termsUrl;
    shownConsent->PrivacyUrl = texts.privacyUrl;
}

void ConsentDialog::Accept()
{
    Close();
    ConsentHelper::OnAcceptConsentPopup();
}

void ConsentDialog::Open(const std::string& url)
{
    ConsentHelper::OnTapConsentPopup();
    Device::OpenUrl(url);
}

}  // namespace game
