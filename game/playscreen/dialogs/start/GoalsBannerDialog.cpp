/*
 * Carries the level's goals across the screen on a banner behind a plane and hands them to the top
 * panel. PrepareGoals fills the cells, empties the panel and stores what to run at the end;
 * PlayDialogInAnimation then moves the banner and starts FlyGoals on the way. That sequence, or
 * the shorter one of SkipAnimation, ends in Close, and OnDialogClosed gives the panel its goals
 * and runs the stored action. PrepareGoals has to run before the goals fly, because it sets the
 * goalCount that the later loops use.
 */
#include "game/playscreen/dialogs/start/GoalsBannerDialog.h"

#include "game/board/level/LevelBuilder.h"
#include "game/core/player/LevelHelper.h"
#include "game/playscreen/animations/BoardEntrance.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

namespace {

constexpr float BannerWidth = 9.4f, GoalSize = 1.25f;

// A whole screen width beyond the edge, because the position is the banner's middle and half of it
// reaches back towards the screen.
float OffLeft()
{
    return CameraHelper::LeftX() - CameraHelper::Width;
}
float OffRight()
{
    return CameraHelper::RightX() + CameraHelper::Width;
}

}  // namespace

const Template GoalsBannerDialog::Prefab = DialogTemplate<GoalsBannerDialog>(
    "GoalsBannerDialog",
    [](GoalsBannerDialog& dialog, DialogPage& page) {
        Screen banner = page.At(0, 0.6f).Group({}, "Banner");
        dialog.Background = banner.GetObject();
        banner.At(0, 0).Picture("ui/goal_banner", {BannerWidth, 2.8f});
        banner.At(0, 0.7f).Text("Goal", "title", {5, 0.6f});
        for (auto& cell : dialog.Goals) {
            Screen goal = banner.At(0, -0.3f).Group({}, "Goal");
            cell.Place = goal.GetObject();
            cell.Icon = goal.At(0, 0).Picture("goals/cube_yellow");
            cell.Count = goal.At(0.36f, -0.33f).Value("", "title", {1, 0.6f});
        }
        Screen plane = page.At(0, 0.6f).Group({}, "Plane");
        plane.At(0, 0).Picture("ui/goal_plane");
        dialog.Plane = plane.GetObject();
        page.At(0, 0).Area({30, 30}, Call(dialog, &GoalsBannerDialog::SkipAnimation));
    },
    "");

void GoalsBannerDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    Instance = *this;
    Background->SetPosition({OffLeft(), Background->Position().y});
    // Half a banner ahead, at its right end. Both travel the same distance in the same time, so
    // the gap of 4.7 stays until the plane flies on.
    Plane->SetPosition({OffLeft() + BannerWidth / 2, Plane->Position().y});
}

void GoalsBannerDialog::PrepareGoals(Level& level, std::function<void()> closed)
{
    actionToExecute = std::move(closed);
    BoardEntrance::Play(level);
    if (MorvexTopPanel* panel = Panel()) panel->EmptyGoals();
    const int count = goalCount = std::min(int(level.Goals.size()), int(Goals.size()));
    for (int i = 0; i < int(Goals.size()); ++i) {
        Cell& cell = Goals[i];
        cell.Place->SetActive(i < count);
        if (i >= count) continue;
        const Goal& goal = level.Goals[i];
        cell.Count->text = std::to_string(goal.Count);
        cell.Icon->sprite = SharedImageLibrary::GetGoalSpriteByItemType(goal.Type);
        cell.Icon->GetObject().SetLocalScale(SharedImageLibrary::GoalImageScale(goal.Type));
        cell.Place->SetLocalScale(GoalSize);
        // Cells are 1.875 apart around the middle: three goals stand at -1.875, 0 and 1.875, two
        // at -0.9375 and 0.9375.
        cell.Place->SetLocalPosition(
            {1.5f * GoalSize * (float(i) - float(count - 1) / 2), cell.Place->LocalPosition().y});
    }
}

MorvexTopPanel* GoalsBannerDialog::Panel()
{
    return LevelBuilder::Instance().CurrentTopPanel.Get();
}

void GoalsBannerDialog::FlyGoals()
{
    constexpr float Seconds = 0.45f, Between = 0.12f;
    MorvexTopPanel* panel = Panel();
    if (!panel) return;
    for (int i = 0; i < goalCount; ++i) {
        Object& goal = *Goals[i].Place;
        const Vec3 target = panel->GoalPosition(i);
        Sequence flight(*this);
        // One sequence for each goal, so that they overlap: the fourth starts after 0.36 seconds
        // and lands at 0.81.
        flight.AppendInterval(Between * float(i));
        // Different easing for x and y bends the path into a curve.
        flight.Append(Tween::MoveX(goal, target.x, Seconds).SetEase(Ease::OutQuad));
        flight.Join(Tween::MoveY(goal, target.y, Seconds).SetEase(Ease::InQuad));
        flight.Join(Tween::Scale(goal, panel->GoalImageScale(i), Seconds).SetEase(Ease::InQuad));
        // The goal or the panel can go while the flight lasts, so both are held as Ref and tested.
        flight.Call([i, goal = Ref<Object>(goal), panel = Ref<MorvexTopPanel>(panel)] {
            if (goal) goal->SetActive(false);
            if (panel) panel->ReceiveGoal(i);
        });
    }
}

void GoalsBannerDialog::PlayDialogInAnimation()
{
    Object &banner = *Background, &plane = *Plane;
    Sequence in(*this);
    // The appended steps take 0.7 + 0.5 + 0.6 + 0.6 + 0.5 = 2.9 seconds. The plane has left after
    // 1.8, the time given for FlyGoals below.
    in.AppendInterval(0.7f);
    in.Call([] { AudioManager::Play(AudioTag::GoalBannerIn, PlayMode::Frame); });
    in.Append(Tween::MoveX(banner, 0, 0.5f).SetEase(Ease::OutSine));
    in.Join(Tween::MoveX(plane, BannerWidth / 2, 0.5f).SetEase(Ease::OutSine));
    in.Append(Tween::MoveX(plane, OffRight(), 0.6f).SetEase(Ease::InSine));
    in.AppendInterval(0.6f);
    in.Call([] { AudioManager::Play(AudioTag::GoalBannerOut, PlayMode::Frame); });
    in.Append(Tween::MoveX(banner, OffRight(), 0.5f).SetEase(Ease::InSine));
    in.Call(0.8f, [self = Ref<GoalsBannerDialog>(this)] {
        if (self) self->EnableColliders();
    });
    in.Call(1.8f, Call(*this, &GoalsBannerDialog::FlyGoals));
    in.OnComplete(Call(*this, &Dialog::Close));
    bannerAnimation = in;
}

void GoalsBannerDialog::SkipAnimation()
{
    // A new player reads it to the end.
    if (std::exchange(skipRequested, true) || LevelHelper::Instance().GetHighestLevelUserWon() == 0) return;
    DisableColliders();
    // Otherwise two sequences would move the banner, and both would call Close.
    bannerAnimation.Kill();
    Sequence out(*this);
    out.Append(Tween::MoveX(*Background, OffRight(), 0.5f).SetEase(Ease::OutSine));
    out.Join(Tween::MoveX(*Plane, OffRight() + BannerWidth / 2, 0.5f).SetEase(Ease::OutSine));
    out.OnComplete(Call(*this, &Dialog::Close));
    bannerAnimation = out;
}

// Whichever sequence ended has already taken the banner off the screen, so nothing is left to
// play.
Tween GoalsBannerDialog::PlayDialogOutAnimation()
{
    DisableColliders();
    return {};
}

void GoalsBannerDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    if (MorvexTopPanel* panel = Panel())
        for (int goal = 0; goal < goalCount; ++goal)
            panel->ReceiveGoal(goal);  // whom a skip kept from flying
    // Emptied before the call, so the action runs once even if closing comes round again.
    if (auto action = std::exchange(actionToExecute, nullptr)) action();
}

}  // namespace game
