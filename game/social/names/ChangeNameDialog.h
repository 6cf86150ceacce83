#pragma once
#include <functional>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "engine/input/TextInput.h"
#include "engine/scene/Template.h"
#include "game/social/dialogs/AskingDialog.h"

namespace game {

/// Gives the player another nickname, once. He enters it twice and is asked whether he is sure.
class ChangeNameDialog : public AskingDialog {
public:
    static const Template Prefab;
    /// Shows it, or tells the player why he can't change his name.
    static void Ask();
    /// He has one, hasn't changed it yet, and there is a connection.
    static bool CanUserChangeName();

    Ref<TextRenderer> TitleText, DescriptionText, NewNickNameText;
    Ref<Object> EnterNameContainer;
    Ref<TextInput> NickInputField;

    void PostNick();

    void Close() override;
    void DialogCreated() override;
    void PlayedIn() override;

private:
    Routine Change();
    RoutineFor<std::string> ReadNewName();
    RoutineFor<std::string> Read(const char* term);
    RoutineFor<bool> Send(std::string name);
    /// Something else in the same dialog, which the player leaves with the button.
    RoutineFor<bool> Tell(const char* title, const char* term, std::string name);
    Routine TurnPage(const char* title, const char* term, std::string name);
    void UpdateContinueButton();

    /// What the button does.
    std::function<void(bool)> onContinue;
    bool isChanged = false;
};

}  // namespace game
