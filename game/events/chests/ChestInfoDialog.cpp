/*
 * Explains what a closed chest still needs, under a picture of it. The two templates share one
 * layout and differ in chest and title. The body text is built empty, so whoever shows the dialog
 * has to call the setter that matches the template.
 */
#include "game/events/chests/ChestInfoDialog.h"

#include "engine/files/Texts.h"
#include "game/events/chests/ChestModel.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/screens/Rays.h"

namespace game {

namespace {

void Build(ChestInfoDialog& dialog, DialogPage& page, ChestKind kind, const char* title)
{
    Screen picture = page.Group({5.8f, 4.2f});
    AddRays(picture.At(0, 0), 6);
    Screen floor = picture.At(0, -1.9f).Group();
    Animator& chest = ChestModel::AddTo(floor, kind);
    // Names one of ChestModel's idle clips, the higher hop, as the animator's first. The name has
    // to be one that AddTo gave to a clip.
    chest.first = ChestModel::Idles[1];
    dialog.MessageText = page.Text("", "body", {}, 2);
    page.Button("Continue", "wideGreen", Call(dialog, &Dialog::Close));
    page.Title(title);
    page.CloseButton();
}

}  // namespace

const Template ChestInfoDialog::ZiboChestPrefab = DialogTemplate<ChestInfoDialog>(
    "ChestInfoDialog",
    [](ChestInfoDialog& dialog, DialogPage& page) { Build(dialog, page, ChestKind::Level, "LevelChest"); });
const Template ChestInfoDialog::StarChestPrefab = DialogTemplate<ChestInfoDialog>(
    "StarChestInfoDialog",
    [](ChestInfoDialog& dialog, DialogPage& page) { Build(dialog, page, ChestKind::Star, "StarChest"); });

void ChestInfoDialog::SetZiboChestLevel(int level)
{
    // The level goes into the text's placeholder as a string; the star count below is passed the
    // same way.
    MessageText->text = Texts::Get("ReachLevelTopOpen", {std::to_string(level)});
}

void ChestInfoDialog::SetStarChestTargetCount(int stars)
{
    MessageText->text = Texts::Get("StarChestInfoDialogContent", {std::to_string(stars)});
}

}  // namespace game
