#pragma once
#include <functional>

#include "engine/input/TextInput.h"
#include "engine/routines/Question.h"
#include "engine/scene/Template.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/social/dialogs/AskingDialog.h"

namespace game {

/// Asks for the player's first nickname. One that the server refuses can be corrected.
class NicknameDialog : public AskingDialog {
public:
    static const Template Prefab;
    /// What the server says of a name.
    enum class Verdict { NoAnswer, Accepted, Refused };
    using Sender = std::function<Question<Verdict>(const std::string& name)>;

    /// `what` needs the name. `accepted` runs after it has closed with a name.
    static void Ask(EventSender::CreateType what, Sender send, std::function<void()> accepted);

    Ref<TextInput> NickInputField;

    void OnTextChange();
    void PostNick();

    void DialogCreated() override;
    void PlayedIn() override;
    bool CanHandleBackButton() const override { return false; }

private:
    Routine Post(std::string name);

    EventSender::CreateType reason{};
    Sender send;
    std::function<void()> onAccepted;
};

}  // namespace game
