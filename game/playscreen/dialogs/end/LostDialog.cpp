/*
 * Ends a failed level with a new attempt or a change of scene. SetContent has to come first,
 * because the retry works on the level and attempt that it stores. A click on retry only sets a
 * flag and closes the dialog; OnDialogClosed then restarts the level or, when no lives are left,
 * opens the refill dialog and afterwards asks again. Closing without the flag loads another scene.
 */
#include "game/playscreen/dialogs/end/LostDialog.h"

#include "game/board/building/SpecialPlacement.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/playscreen/dialogs/LevelTitle.h"
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/levelloader/LevelLoaderController.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

const Template LostDialog::Prefab = DialogTemplate<LostDialog>("LostDialog", [](LostDialog& dialog, DialogPage& page) {
    dialog.TitleLabel = page.Title("Level", "red");
    page.HeaderPicture("dialogs/pemko_sad", {2.1f, 2.31f});
    Weighty::Mark(page.CloseButton());
    dialog.Reason = page.Text("GoalsMissing", "result", {}, 2);
    dialog.Missing = GoalRow::Add(page);
    page.Space(0.1f);
    AddBoosters(dialog, page);
    page.Button("TryAgain", "wideGreen", Call(dialog, &LostDialog::OnRetryClicked));
});

void LostDialog::SetContent(Level& lostLevel, bool playStinger)
{
    level = &lostLevel;
    attempt = lostLevel.Attempt;
    hasStinger = playStinger;
    // Other losses keep the "GoalsMissing" text from the template.
    if (level->Loss() == Level::LossReason::NoPairLeft) Reason->text = Texts::Get("NoPairLeft");
    TitleLabel->text = TitleAfterLevel(level->LevelNo, false);
    Missing->Show(level->Goals);
    GetObject().Get<DialogFrame>()->Fit();
    InitBoosters();
    FriendsStrip::ShowBelow(*this, level->LevelNo, FriendsStrip::Occasion::Lost);
}

void LostDialog::PlayDialogInAnimation()
{
    // The flag is used up here, so the sound plays only once, even if the dialog animates in
    // again.
    if (std::exchange(hasStinger, false)) AudioManager::PlayStinger(Stingers::StingerLevelFailed, false);
    BoosterSelectDialog::PlayDialogInAnimation();
}

void LostDialog::OnRetryClicked()
{
    // A stage whose league is over counts for nothing: the map tells what came of it.
    retry = !LevelBuilder::LastLevel.IsClLevel || LevelLinks::IsLeagueOn();
    Close();
}

// Only a retry goes through the base class. Otherwise the dialog leaves by loading a scene, and
// `leaving` keeps a second tap from loading it twice.
void LostDialog::Close()
{
    if (retry)
        BoosterSelectDialog::Close();
    else if (!std::exchange(leaving, true))
        MorvexSceneManager::Load(LevelLoaderController::IsLevelTest() ? Scenes::LevelLoader : Scenes::Map);
}

void LostDialog::OnDialogClosed()
{
    BoosterSelectDialog::OnDialogClosed();
    // Without the attempt `level` may no longer be valid, so nothing below may touch it.
    if (!retry || !attempt) return;
    if (LifeStatusHelper::Instance().CurrentLifeData().LivesCount > 0) {
        Retry();
        return;
    }
    LogManager::Debug(LogTags::LostDialog, "User dont have any lifes left to retry the level.");
    // The lambda holds its own copies, as it can run after this dialog is gone. It tests the
    // attempt again because the level may have ended in the meantime.
    OutOfLivesDialog::CreateAndShowOutOfLivesDialog(
        "tryagain", [level = level, attempt = attempt, chosen = PopulateSelectedSpecialItems()] {
            if (attempt) AskAgain(*level, chosen);
        });
}

void LostDialog::AskAgain(Level& level, const std::vector<ItemType>& chosen)
{
    auto* again = DialogManager::Instance().ShowDialog<LostDialog>(Prefab);
    if (!again) return;
    again->SetContent(level, false);
    // Comes after SetContent, which sets up the boosters through InitBoosters.
    again->SelectBoosters(chosen);
}

void LostDialog::Retry()
{
    SpecialPlacement::PreLevelItems = PopulateSelectedSpecialItems();
    LevelBuilder::Instance().RetryLevel();
}

}  // namespace game
