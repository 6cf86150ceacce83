#pragma once
#include "engine/routines/Question.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Has a button that asks the server for something. Until the answer is there a wheel turns on it, and the player can't
/// close the dialog.
class AskingDialog : public DefaultDialog {
public:
    /// The next part of the page.
    static void AddAskingButton(AskingDialog& dialog, DialogPage& page, const std::string& term,
                                std::function<void()> onClick);
    /// Or a row for several buttons, whose place the wheel takes.
    static Screen AddAskingRow(AskingDialog& dialog, DialogPage& page, float width);
    Ref<SpriteButton> AskingButton;
    Ref<TextRenderer> ButtonText;
    Ref<Object> Buttons;

    bool CanHandleBackButton() const override { return !isAsking; }
    bool CanCloseOnBlackPanelTouch() const override { return CanHandleBackButton(); }

protected:
    bool IsAsking() const { return isAsking; }
    template <class T>
    RoutineFor<T> Await(Question<T> question)
    {
        SetAsking(true);
        T answer = co_await question;
        SetAsking(false);
        co_return answer;
    }

private:
    void SetAsking(bool on);

    bool isAsking = false;
};

}  // namespace game
