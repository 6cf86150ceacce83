/*
 * Builds the question whether to quit, with picture and text chosen by what the player would lose,
 * and quits the active level on yes.
 */
#include "game/playscreen/dialogs/end/QuitLevelDialog.h"

#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/playscreen/dialogs/Crowns.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

const Template QuitLevelDialog::Prefab =
    DialogTemplate<QuitLevelDialog>("QuitLevelDialog", [](QuitLevelDialog& dialog, DialogPage& page) {
        // While unlimited lives are running, quitting costs none.
        bool costsLife = LifeStatusHelper::Instance().GetUnlimitedLifeTime() <= 0;
        page.Title("QuitLevel", "red");
        page.CloseButton();
        int crownStage = LevelLinks::CrownStage();
        page.Picture(costsLife && crownStage == 0 ? "dialogs/heart_broken" : "dialogs/tazlo_sad");
        AddCrowns(page, crownStage);
        // A crown stage goes before the life: with stage 2 the text is "CrownRushQuit" even if a
        // life is lost too. Only without both does "QuitText" appear.
        page.Text(crownStage > 0 ? "CrownRushQuit" : costsLife ? "Lose1Live" : "QuitText", "body", {}, 2);
        Screen answers = page.Row();
        Weighty::Mark(answers.Button("Quit", "red", Call(dialog, &QuitLevelDialog::YesClicked)));
        answers.Button("KeepPlaying", "green", Call(dialog, &Dialog::Close));
    });

void QuitLevelDialog::YesClicked()
{
    // A level that is already lost is not quit again; the dialog just closes.
    if (Level* level = LevelBuilder::ActiveLevel(); level && !level->IsLost()) level->Quit();
    Close();
}

}  // namespace game
