#include "game/social/dialogs/AskingDialog.h"

#include "game/social/page/SocialLoading.h"

namespace game {

void AskingDialog::AddAskingButton(AskingDialog& dialog, DialogPage& page, const std::string& term,
                                   std::function<void()> onClick)
{
    auto& button = page.Button(term, "wideGreen", std::move(onClick));
    dialog.AskingButton = button;
    dialog.ButtonText = button.GetObject().Children().back()->Get<TextRenderer>();
    SocialLoading::AddTo(page.On(button.GetObject()).At(0, 0), [dialog = Ref(dialog)] { return dialog->isAsking; });
}

void AskingDialog::SetAsking(bool on)
{
    isAsking = on;
    ButtonText->SetEnabled(!on);
    Object* close = GetObject().Get<DialogFrame>()->closeButton.Get();
    for (SpriteButton* button : {AskingButton.Get(), close ? close->Get<SpriteButton>() : nullptr})
        if (button) on ? button->DisableButton() : button->EnableButton();
}

}  // namespace game
