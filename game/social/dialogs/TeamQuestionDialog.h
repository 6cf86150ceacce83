#pragma once
#include "game/social/dialogs/AskingDialog.h"

namespace game {

/// Asks before something changes in the player's team, and waits for the team's server then. If that fails, all is as
/// it was, and the buttons come back. It goes by itself when there is nothing left to ask about.
class TeamQuestionDialog : public AskingDialog {
public:
    /// "Yes" and "No", the last parts.
    static void AddButtons(TeamQuestionDialog& dialog, DialogPage& page, const char* yesTerm);

    /// What it costs the player in the team tournament.
    static void AddWarning(DialogPage& page, const char* term);

    void OnYesClick();

    void DialogCreated() override;

protected:
    virtual Question<bool> Execute() = 0;
    /// The player isn't in that team any more, or such.
    virtual bool IsPointless() const;
    virtual void Succeeded() {}

private:
    Routine Run();
    void CheckPoint();
};

}  // namespace game
