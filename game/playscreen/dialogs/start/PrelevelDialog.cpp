/*
 * Shows a level's title, crowns, goals and boosters and starts the level with the boosters picked.
 * Show has SetContent fill the dialog before it plays in; PlayedIn may then put the tutorial on
 * top. OnPlayClick passes the choice on through SpecialPlacement::PreLevelItems and the static
 * fields of LevelBuilder and loads the scene. OnDialogClosed can clear those items again, so it
 * must not come between OnPlayClick and their use.
 */
#include "game/playscreen/dialogs/start/PrelevelDialog.h"

#include "game/board/building/LevelLoader.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/Stored.h"
#include "game/playscreen/dialogs/Crowns.h"
#include "game/playscreen/dialogs/LevelTitle.h"
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

StoredOnce<bool> isTutorialSeen{OnceDataHelper::KeyTutorialPrelevel};

}  // namespace

const Template PrelevelDialog::Prefab = DialogTemplate<PrelevelDialog>("PrelevelDialog", Build);

void PrelevelDialog::Build(PrelevelDialog& dialog, DialogPage& page)
{
    dialog.TitleLabel = page.Title("Level");
    page.HeaderPicture("dialogs/header_level");
    page.CloseButton();
    dialog.Crowns = AddCrowns(page);
    dialog.Goals = GoalRow::Add(page);
    dialog.BoostersLabel = page.Text("SelectBoosters", "headline");
    AddBoosters(dialog, page);
    page.Space(0.05f);
    page.Button("Play", "wideGreen", Call(dialog, &PrelevelDialog::OnPlayClick));
}

void PrelevelDialog::Show(const Template* what, int number)
{
    auto fill = [number](Dialog& dialog) {
        // The template may belong to another class of dialog, which then stays unfilled.
        if (auto* prelevel = dynamic_cast<PrelevelDialog*>(&dialog)) prelevel->SetContent(number);
    };
    DialogManager::Instance().ShowDialog(what, {.readFromPool = true, .runBeforePlayIn = fill});
}

void PrelevelDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    ShowCrowns(*Crowns, LevelLinks::CrownStage());
    GetObject().Get<DialogFrame>()->Fit();
    // Items picked in an earlier dialog must not reach this level's board.
    SpecialPlacement::PreLevelItems.clear();
}

void PrelevelDialog::SetContent(int level, std::function<void()> completed)
{
    onComplete = std::move(completed);
    levelNo = ChosenLevel = level;
    TitleLabel->text = TitleOfLevel(level);
    Goals->Show(LevelLoader::GoalsOf(level));
    // Fitted again after DialogCreated, because the row of goals can vanish or come back with the
    // level.
    GetObject().Get<DialogFrame>()->Fit();
    InitBoosters();
    // The label names level 6, the one to win, while a locked slot names level 7, the first with
    // boosters.
    if (LevelHelper::Instance().GetHighestLevelUserWon() < UnlockedAfterLevel)
        BoostersLabel->text = Texts::Get("BoostersLocked", {std::to_string(UnlockedAfterLevel)});
    FriendsStrip::ShowBelow(*this, level, FriendsStrip::Occasion::Prelevel);
}

bool PrelevelDialog::ShouldDisplayTutorial() const
{
    // Needs level 6 as the highest won and level 7 in the dialog, so neither replaying an old
    // level nor having won level 7 brings it up.
    return TutorialTemplate && levelNo == UnlockedAfterLevel + 1 && !isTutorialSeen &&
           LevelHelper::Instance().GetHighestLevelUserWon() == UnlockedAfterLevel;
}

void PrelevelDialog::TutorialSeen()
{
    isTutorialSeen = true;
}

void PrelevelDialog::PlayedIn()
{
    if (!ShouldDisplayTutorial()) return;
    if (auto* tutorial = TutorialTemplate->Instantiate(&GetObject()).Get<IPrelevelTutorial>()) tutorial->Init(*this);
}

void PrelevelDialog::OnPlayClick()
{
    // Comes before the static fields are set: without lives no start is prepared.
    if (LifeStatusHelper::Instance().CurrentLifeData().LivesCount <= 0) {
        OutOfLivesDialog::CreateAndShowOutOfLivesDialog("play", [] {});
        return;
    }
    SpecialPlacement::PreLevelItems = PopulateSelectedSpecialItems();
    LevelBuilder::CurrentLevelNo = levelNo;
    LevelBuilder::LevelStartType = LevelBuilder::LevelStart_Map;
    MorvexSceneManager::Load(Scenes::GamePlay);
}

void PrelevelDialog::OnDialogClosed()
{
    BoosterSelectDialog::OnDialogClosed();
    ChosenLevel = -1;
    if (LifeHackHelper::IsHacked() && DialogLibrary::LifeHackDialog) {
        DialogManager::Instance().ShowDialog(DialogLibrary::LifeHackDialog);
        return;
    }
    LevelBuilder::LevelStartType = LevelBuilder::LevelStart_Map;
    SpecialPlacement::PreLevelItems.clear();
    if (onComplete) onComplete();
}

}  // namespace game
