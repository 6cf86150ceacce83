/*
 * Quotes a chat message back to the player and asks whether he wants to report it. Ask shows the
 * dialog first and fills it afterwards. A yes closes this dialog, and the one that takes the
 * complaint opens from the close action, with the message moved into it.
 */
#include "game/social/dialogs/ReportChatConfirmationDialog.h"

#include "game/shell/dialogs/DialogManager.h"

namespace game {

const Template ReportChatConfirmationDialog::Prefab = DialogTemplate<ReportChatConfirmationDialog>(
    "ReportChatConfirmationDialog", [](ReportChatConfirmationDialog& dialog, DialogPage& page) {
        constexpr Vec2 Quote{5.8f, 2.2f};
        page.Title("Report", "orange");
        page.CloseButton();
        page.Text("ReportQuestion", "headline", {}, 2);
        Screen quote = page.Group(Quote);
        quote.At(0, 0).Picture("ui/well", Quote);
        dialog.Message = quote.At(0, 0).Value("", "body", {Quote.x - 0.6f, Quote.y - 0.4f}, 4);
        // The quote is text another player typed, so markup stays off and any tags in it appear as
        // plain characters.
        dialog.Message->markup = false;
        Screen buttons = page.Row();
        buttons.Button("No", "blue", Call(dialog, &Dialog::Close));
        buttons.Button("Report", "red", Call(dialog, &ReportChatConfirmationDialog::OnYesClick))
            .GetObject()
            .SetName("Yes");
    });

void ReportChatConfirmationDialog::Ask(ReportedMessage message)
{
    auto* dialog = DialogManager::Instance().ShowDialog<ReportChatConfirmationDialog>(Prefab);
    dialog->Message->text = message.FromName + ": " + message.Message;
    // Moved only after the quote has been put together from it, since its strings can't be relied
    // on afterwards.
    dialog->message = std::move(message);
}

void ReportChatConfirmationDialog::OnYesClick()
{
    OnDialogClosedAction = [this] {
        auto* dialog = DialogManager::Instance().ShowDialog<ChatReportDialog>(ChatReportDialog::Prefab);
        dialog->SetChatMessage(std::move(message));
    };
    Close();
}

}  // namespace game
