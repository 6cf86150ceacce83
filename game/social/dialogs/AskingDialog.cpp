/*
 * Builds the button or row of a dialog that waits for an answer, and switches it between ready and
 * asking. The wheels look at isAsking themselves, while SetAsking hides the label or row and locks
 * the buttons.
 */
#include "game/social/dialogs/AskingDialog.h"

#include "game/social/page/SocialLoading.h"

namespace game {

void AskingDialog::AddAskingButton(AskingDialog& dialog, DialogPage& page, const std::string& term,
                                   std::function<void()> onClick)
{
    auto& button = page.Button(term, "wideGreen", std::move(onClick));
    dialog.AskingButton = button;
    // The label is found as the button's last child, so this must happen before the wheel is put
    // on the same button.
    dialog.ButtonText = button.GetObject().Children().back()->Get<TextRenderer>();
    SocialLoading::AddTo(page.On(button.GetObject()).At(0, 0), [dialog = Ref(dialog)] { return dialog->isAsking; });
}

Screen AskingDialog::AddAskingRow(AskingDialog& dialog, DialogPage& page, float width)
{
    Screen place = page.Group({width, 1.2f}, "Answer");
    SocialLoading::AddTo(place.At(0, 0), [dialog = Ref(dialog)] { return dialog->isAsking; });
    Screen buttons = place.At(0, 0).Row();
    dialog.Buttons = buttons.GetObject();
    return buttons;
}

void AskingDialog::SetAsking(bool on)
{
    isAsking = on;
    if (ButtonText) ButtonText->SetEnabled(!on);
    if (Buttons) Buttons->SetActive(!on);
    Object* close = GetObject().Get<DialogFrame>()->closeButton.Get();
    // Either may be missing: a dialog with AddAskingRow alone has no AskingButton.
    for (SpriteButton* button : {AskingButton.Get(), close ? close->Get<SpriteButton>() : nullptr})
        if (button) on ? button->DisableButton() : button->EnableButton();
}

}  // namespace game
