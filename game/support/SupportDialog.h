#pragma once
#include <optional>
#include <string>

#include "engine/input/TextInput.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// A letter to the support, with the game's log when there is one.
class SupportDialog : public SimpleDialog {
public:
    static const Template Prefab;

    Ref<TextInput> EmailInput, MessageInput;
    Ref<SpriteButton> SendButton;

    void SendSupportTicket();
    static bool IsValidEmailAddress(const std::string& text);

    void PlayedIn() override;
    void Update() override;
    void OnDialogClosed() override;

protected:
    static void Build(SupportDialog& dialog, DialogPage& page, const std::string& title);

    // What letters of another kind do in their own way.
    virtual bool HasLog() const { return true; }
    /// `log`: where the zipped one is; empty without one. True when it has arrived.
    virtual Question<bool> Send(const std::string& email, const std::string& message, const std::string& log);
    virtual void Delivered() {}

private:
    Routine Deliver();
    void AskForLogs();
    bool IsComplete() const;

    std::optional<Question<std::string>> logs;
    bool isSending = false, showSentSuccess = false;
};

}  // namespace game
