/*
 * Builds the crown rush dialog and plays the player's rise to a new stage. DialogCreated picks a
 * start and an end stage from the manager, and SetStage puts handle, bar and highlight at the
 * start without animation. Once the dialog has come in, PlayedIn does nothing for stage 0, plays
 * the particles if the stage is unchanged, and otherwise starts Climb. Stages run from 0 to 3 and
 * index HandleY directly, but the row for a stage is at `Stages[stage - 1]`, as stage 0 has none.
 */
#include "game/events/crownrush/CrownRushInfoDialog.h"

#include <algorithm>

#include "game/events/crownrush/CrownRushEventManager.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/playscreen/dialogs/Crowns.h"
#include "game/playscreen/effects/Celebration.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

namespace {

/// World units, from the middle of the three rows. No crown, one, two and three.
constexpr float HandleY[] = {-2.2f, -1.45f, 0, 1.45f};
constexpr float BarBottom = -2.15f, BarTop = 2.15f, BarX = -2.55f;
constexpr Vec2 Row{4.75f, 1.35f};
constexpr float RowX = 0.5f;

CrownRushInfoDialogStage& AddStage(Screen& place, int crowns)
{
    // The number of crowns is also the index of the row's height, so three crowns are at the top,
    // at 1.45. The gifts are marked "x1" to "x3", matching the pairs that SpecialItems hands out.
    Screen row = place.At(RowX, HandleY[crowns]).Group({}, "Stage" + std::to_string(crowns));
    auto& stage = row.GetObject().Add<CrownRushInfoDialogStage>();
    row.At(0, 0).Picture("ui/row", Row);
    stage.Highlight = row.At(0, 0).Picture("ui/row_own", Row);
    Screen crown = row.At(-1.4f, 0.05f).Group({}, "Crown");
    stage.Crown = crown.GetObject();
    AddCrowns(crown, crowns).SetLocalScale(crowns < 3 ? 0.75f : 0.54f);
    Screen gifts = row.At(0.98f, 0.05f).Row(0.03f);
    for (SharedImage picture : {SharedImageLibrary::Rocket, SharedImageLibrary::Bomb}) {
        gifts.Picture(picture.name, {0.7f, 0.7f});
        gifts.Value("x" + std::to_string(crowns), "number", {0.47f, 0.45f});
    }
    return stage;
}

}  // namespace

const Template CrownRushInfoDialog::Prefab =
    DialogTemplate<CrownRushInfoDialog>("CrownRushInfoDialog", [](CrownRushInfoDialog& dialog, DialogPage& page) {
        dialog.TimeLeft = Countdown::AddTo(page);
        page.Text("CrownRushInfo", "body", {}, 3);
        Screen stages = page.Group({5.8f, 4.6f}, "Stages");
        Screen bar = stages.At(BarX, (BarBottom + BarTop) / 2).Group({}, "Bar");
        // The group is turned, so the bar's length is its x size, and a shift along its own x
        // moves it up or down on the screen. MoveHandle relies on both.
        bar.GetObject().SetLocalRotation(90);
        bar.At(0, 0).Picture("ui/bar", {BarTop - BarBottom + 0.1f, 0.56f});
        dialog.Bar = bar.At(0, 0).Picture("ui/bar_fill_gold", {1, 0.44f});
        for (int crowns = 3; crowns > 0; --crowns)
            dialog.Stages[std::size_t(crowns - 1)] = AddStage(stages, crowns);
        auto& handle = stages.At(BarX, HandleY[0]).Picture("map/crown");
        dialog.Handle = handle.GetObject();
        dialog.CrownParticles = AddStarBurst(handle.GetObject(), 30, 6);
        page.Button("Continue", "wideGreen", Call(dialog, &Dialog::Close));
        page.Title("CrownRush", "orange");
        page.HeaderPicture("events/icon_crown_rush");
        page.CloseButton();
    });

void CrownRushInfoDialogStage::SetStatus(bool selected, bool fade)
{
    constexpr float In = 1.2f, Out = 0.5f;
    // An older fade that is still running would otherwise go on changing the alpha set here.
    Tween::KillAll(*Highlight);
    if (!fade)
        Highlight->SetAlpha(selected);
    else
        Tween::Fade(*Highlight, selected, selected ? In : Out);
}

void CrownRushInfoDialogStage::BounceCrown()
{
    Sequence steps(*Crown);
    steps.Append(Tween::Scale(*Crown, 1.3f, 0.1f).SetEase(Ease::OutCubic))
        .Append(Tween::Scale(*Crown, 0.6f, 0.1f).SetEase(Ease::OutSine))
        .Append(Tween::Scale(*Crown, 1, 0.8f).SetEase(Ease::OutElastic));
}

void CrownRushInfoDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    CrownRushEventManager* rush = LiveEvent<CrownRushEventManager>();
    // If the event has ended before the dialog is created, it still opens, with no time left and
    // no crowns.
    TimeLeft->Start(rush ? rush->Duration() : 0);
    if (!rush) return SetStage(0, 0);
    // Reading the flag clears it as well, so the map step doesn't open the dialog again for the
    // same news. After a win from 1 to 2 the dialog starts at 1 and climbs; opened once more, it
    // starts at 2.
    bool isNew = std::exchange(rush->ShouldShowInfoPopupAutomatically, false);
    // After a lost level none of the crowns before it are left.
    SetStage(isNew ? std::min(rush->PreviousCrownStage, rush->CrownStage) : rush->CrownStage, rush->CrownStage);
}

void CrownRushInfoDialog::SetStage(int current, int next)
{
    currentStage = current;
    nextStage = next;
    SelectStage(current, false);
    MoveHandle(HandleY[current]);
    // This goes by `next`, not `current`: on the way from 0 to 1 the handle has to be visible from
    // the start.
    Handle->SetActive(next > 0);
    Bar->SetEnabled(next > 0);
}

void CrownRushInfoDialog::SelectStage(int stage, bool fade)
{
    for (int i = 0; i < int(Stages.size()); ++i)
        Stages[std::size_t(i)]->SetStatus(stage == i + 1, fade);
}

void CrownRushInfoDialog::MoveHandle(float y)
{
    Handle->SetLocalPosition({BarX, y});
    // At the top stage the bar is filled to its end, and at the bottom it keeps a length of at
    // least 0.45.
    float length = (y >= HandleY[3] ? BarTop : std::max(y, BarBottom + 0.45f)) - BarBottom;
    Bar->size.x = length;
    // The picture grows from its middle, so it is shifted to keep its lower end in place. At y = 0
    // the length is 2.15 of 4.3 and the shift -1.075, which fills the lower half.
    Bar->GetObject().SetLocalPosition({(length - (BarTop - BarBottom)) / 2, 0});
}

void CrownRushInfoDialog::PlayedIn()
{
    if (nextStage == 0) return;
    if (nextStage == currentStage)
        CrownParticles->Play();
    else
        StartRoutine(Climb());
}

Routine CrownRushInfoDialog::Climb()
{
    constexpr float Duration = 0.7f, FadeDelay = 0.2f;
    AudioManager::Play(AudioTag::CrownInfoDialogFill, PlayMode::Frame);
    Tween::Number(
        HandleY[currentStage], HandleY[nextStage], Duration, [self = Ref(this)](float y) { self->MoveHandle(y); }, this)
        .SetEase(Ease::InOutSine);
    co_await Seconds{FadeDelay};
    SelectStage(nextStage, true);
    // The crown bounces 0.525 seconds after the start, when three quarters of the climb's time are
    // over and the handle is still slowing down.
    co_await Seconds{0.75 * Duration - FadeDelay};
    AudioManager::Play(AudioTag::CrownInfoDialogParticle, PlayMode::Frame);
    // PlayedIn starts this routine only with a `nextStage` above 0, which keeps the index valid.
    Stages[std::size_t(nextStage - 1)]->BounceCrown();
    CrownParticles->Play();
}

}  // namespace game
