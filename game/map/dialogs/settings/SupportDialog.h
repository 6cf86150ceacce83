#pragma once
#include <optional>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "engine/input/TextInput.h"
#include "game/backend/support/SupportCommand.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// A letter to the support, with the game's log when there is one; or a complaint about a message of the team's chat.
class SupportDialog : public SimpleDialog {
public:
    static const Template Prefab;

    Ref<TextRenderer> TitleText;
    Ref<TextInput> EmailInput, MessageInput;
    Ref<SpriteButton> SendButton;

    /// It is about this message.
    void SetChatMessage(ReportedMessage message);
    void SendSupportTicket();
    static bool IsValidEmailAddress(const std::string& text);

    void PlayedIn() override;
    void Update() override;
    void OnDialogClosed() override;

private:
    Routine Deliver();
    void AskForLogs();
    bool IsComplete() const;

    std::optional<ReportedMessage> chatMessage;
    /// Where the zipped log is; empty without one.
    std::optional<Question<std::string>> logs;
    bool isSending = false, showSentSuccess = false;
};

}  // namespace game
