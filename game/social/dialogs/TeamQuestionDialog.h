#pragma once
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Asks before something changes in the player's team, and waits for the team's server then. If that fails, all is as
/// it was, and the buttons come back. It goes by itself when there is nothing left to ask about.
class TeamQuestionDialog : public SimpleDialog {
public:
    /// "Yes" and "No", the last parts, and a spinner that takes their place.
    static void AddButtons(TeamQuestionDialog& dialog, DialogPage& page, const char* yesTerm);

    /// What it costs the player in the team tournament.
    static void AddWarning(DialogPage& page, const char* term);

    Ref<Object> Buttons;

    void OnYesClick();

    void DialogCreated() override;
    bool CanHandleBackButton() const override { return !isBusy; }
    bool CanCloseOnBlackPanelTouch() const override { return !isBusy; }

protected:
    virtual Question<bool> Execute() = 0;
    /// The player isn't in that team any more, or such.
    virtual bool IsPointless() const;
    virtual void Succeeded() {}

private:
    Routine Run();
    void CheckPoint();

    bool isBusy = false;
};

}  // namespace game
