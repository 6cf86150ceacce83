#pragma once
#include <functional>

#include "engine/input/TextInput.h"
#include "engine/routines/Question.h"
#include "engine/scene/Template.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Asks for the player's first nickname. One that the server refuses can be corrected.
class NicknameDialog : public CloseBlockedDialog {
public:
    static const Template Prefab;
    /// What the server says of a name.
    enum class Verdict { NoAnswer, Accepted, Refused };
    using Sender = std::function<Question<Verdict>(const std::string& name)>;

    /// `what` needs the name. `accepted` runs after it has closed with a name.
    static void Ask(EventSender::CreateType what, Sender send, std::function<void()> accepted);

    Ref<TextInput> NickInputField;
    Ref<SpriteButton> ContinueButton;

    void OnTextChange();
    void PostNick();

    void DialogCreated() override;
    void PlayedIn() override;

private:
    Routine Post(std::string name);

    EventSender::CreateType reason{};
    Sender send;
    std::function<void()> onAccepted;
    bool isSending = false;
};

}  // namespace game
