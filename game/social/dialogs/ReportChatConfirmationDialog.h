#pragma once
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/social/chat/ChatReport.h"

namespace game {

/// Asks before a message of the chat is reported, and takes the complaint then.
class ReportChatConfirmationDialog : public DefaultDialog {
public:
    static const Template Prefab;
    static void Ask(ReportedMessage message);

    Ref<TextRenderer> Message;

    void OnYesClick();

private:
    ReportedMessage message;
};

}  // namespace game
