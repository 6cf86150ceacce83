/*
 * Builds the button for the next level or league stage and runs its change from the old number to
 * the new one. Build makes the same tree of objects, clips and particles for both prefabs, and the
 * stage button overrides the click and the text. PlayButtonAnimation starts the unlock clip, whose
 * events come back by name through Receive and set off the burst, the new text and the crowns in
 * that order. The level has to be set by PrepareButton before an update, since the text is made
 * from it.
 */
#include "game/map/page/LevelButton.h"

#include "engine/files/Texts.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/map/MapLinks.h"
#include "game/map/MapManager.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

using Property = Clip::Property;

constexpr const char* UnlockAnimation = "LevelButtonUnlockAnimation";
// Indexed by the crown stage before the last level, from 0 to 3, so the order must stay. Stages 1
// and 2 share a clip.
constexpr const char* CrownAnimations[] = {"LevelButtonCrownStage1Animation", "LevelButtonCrownStage2Animation",
                                           "LevelButtonCrownStage2Animation", "LevelButtonCrownStage3Animation"};
/// Seconds until the button has shrunk and bursts open with the new level.
constexpr float Burst = 0.35f;

Clip UnlockClip()
{
    // The text changes at 0.35 s, when the button is smallest, so that it grows back with the new
    // level on it. The crown event at 0.6 s belongs to the drop in AddCrownClips.
    return {.duration = 1,
            .tracks = {{"", Property::Scale, {{0, 1}, {Burst, 0.8f}, {0.5f, 1.15f, Ease::OutQuad}, {0.8f, 1}}}},
            .events = {{Burst, "StartParticles"}, {Burst, "ChangeLevelText"}, {0.6f, "StartCrownParticles"}}};
}

/// The new crown drops onto the button; at the last stage all of them hop.
void AddCrownClips(Animator& animator)
{
    auto drop = [](const std::string& crown) {
        // A new crown is still disabled until the unlock clip's event at 0.6 s. It therefore first
        // appears at double size and falls to its normal size by 0.85 s. Change these times and
        // that event together.
        return Clip::Track{crown, Property::Scale, {{0, 1}, {0.55f, 1}, {0.6f, 2}, {0.85f, 1, Ease::OutBounce}}};
    };
    animator.clips[CrownAnimations[0]] = {.tracks = {drop("Crown1")}};
    animator.clips[CrownAnimations[1]] = {.tracks = {drop("Crown2"), drop("Crown3")}};
    animator.clips[CrownAnimations[3]] = {
        .tracks = {{"", Property::Scale, {{0, 1}, {0.6f, 1.15f}, {0.9f, 1, Ease::OutBounce}}}}};
}

ParticleSystem& AddSparkles(Object& parent, Vec2 place, int count)
{
    return AddEmitter(parent,
                      {.Pictures = {"ui/icon_star"},
                       .Place = place,
                       .Count = count,
                       .Lifetime = {0.6f, 1.1f},
                       .Speed = {3, 7},
                       .Size = {0.35f, 0.7f},
                       .Rotation = 0,
                       .Spin = {-200, 200},
                       .Radius = 0.8f,
                       .Gravity = 6,
                       .SizeOverLife = {1, 0.4f}},
                      Layer::UI, 90);
}

void AddCrowns(Screen& face, LevelButton& button)
{
    constexpr float Top = 1.1f, Apart = 0.95f;
    Object& object = face.At(0, Top).Group({}, "Crowns").GetObject();
    Screen crowns = face.On(object);
    auto& display = object.Add<CrownDisplay>();
    display.Shadow = crowns.At(0, -0.3f).Picture("map/crown_shadow");
    // Middle, left, right: PrepareCrown enables crowns from the front of the array, so stage 2
    // shows the middle and the left one.
    const Vec2 places[] = {{0, 0.12f}, {-Apart, 0}, {Apart, 0}};
    for (size_t i = 0; i < display.Crowns.size(); ++i) {
        auto& crown = crowns.At(places[i].x, places[i].y).Picture("map/crown");
        // The tracks of the crown clips find their crowns by these names, which count from 1.
        crown.GetObject().SetName("Crown" + std::to_string(i + 1));
        display.Crowns[i] = crown;
    }
    auto& animator = object.Add<Animator>();
    AddCrownClips(animator);
    button.CrownDisplay = display;
    button.CurrentCrownAnimator = animator;
    display.PrepareCrown(0);
}

bool NewerVersionHas(int level)
{
    return level < ServerInfoDataHelper::Instance().MaxLevel();
}

/// `picture` has the shape of a wide plate with room for the words in its middle.
void Build(Object& object, LevelButton& button, const std::string& picture)
{
    Screen screen(object);
    // Two nested groups, because the unlock clip and the endless breathing both set a scale. On a
    // single object they would overwrite each other.
    Object& moving = screen.At(0, 0).Group({}, "Unlock").GetObject();
    Object& breathing = screen.On(moving).At(0, 0).Group({}, "Breath").GetObject();
    Tween::Scale(breathing, 1.05f, 0.9f).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);

    auto& flash = screen.On(breathing).At(0, 0).Picture("effects/sun_rays", {10, 10});
    // Unseen until StartParticles raises the alpha.
    flash.color = Color::Rgb(0xFFB81A).WithAlpha(0);
    button.Flash = flash;
    // The method is virtual, so a stage button gets its own click through the same pointer.
    auto& plate = screen.On(breathing).At(0, 0).PictureButton(picture, Call(button, &LevelButton::OnLevelButtonClick));
    plate.GetObject().SetName("LevelButton");
    Screen face = screen.On(plate.GetObject());
    button.LevelButtonText = face.At(0, 0.08f).Value("", "level", {3.5f, 0.9f});
    AddCrowns(face, button);

    // Has to sit on the button's own object, where Button() looks for it.
    auto& controller = object.Add<LevelButtonAnimationController>();
    // The small burst is for the first crown, the big one for the second and third.
    controller.CrownParticles = {AddSparkles(breathing, {0, 1.2f}, 12), AddSparkles(breathing, {0, 1.2f}, 24)};
    button.CurrentParticle = AddSparkles(breathing, {}, 30);
    Renderer::MarkDecoration(breathing);
    auto& animator = moving.Add<Animator>();
    animator.clips[UnlockAnimation] = UnlockClip();
    // The animator sits on the inner group and knows only event names, so they are handed on to
    // the controller of the outer object.
    animator.onEvent = [controller = Ref(controller)](const std::string& event) { controller->Receive(event); };
    button.CurrentAnimator = animator;
}

}  // namespace

const Template LevelButton::Prefab("LevelButton", [](Object& object) {
    Build(object, object.Add<LevelButton>(), "map/level_button");
});

const Template CLStageButton::Prefab("StageButton", [](Object& object) {
    Build(object, object.Add<CLStageButton>(), "map/stage_button");
});

void LevelButton::UpdateLevelButton(bool force)
{
    UpdateLevelButtonText(force);
    UpdateCrownStage(force);
}

void LevelButton::UpdateLevelButtonText(bool force)
{
    // levelNo is already the next level. With 12, the button reads 11 until the unlock animation
    // forces the new text.
    LevelButtonText->text = GetButtonText(force ? levelNo : levelNo - 1);
}

void LevelButton::UpdateCrownStage(bool force)
{
    CrownDisplay->PrepareCrown(force ? CrownDisplay::GetCrownStage() : CrownDisplay::GetPreviousCrownStage());
}

void LevelButton::PlayButtonAnimation()
{
    CurrentAnimator->Play(UnlockAnimation);
    if (!MapLinks::CrownRush()) return;
    int former = CrownDisplay::GetPreviousCrownStage();
    // The clip is picked by the former stage because it shows the step up from there. A stage
    // beyond the table plays none.
    if (former >= 0 && former < int(std::size(CrownAnimations))) CurrentCrownAnimator->Play(CrownAnimations[former]);
}

bool LevelButton::IsCrownEventAvailable()
{
    return CrownDisplay::GetCrownStage() > 0;
}

void LevelButton::OnLevelButtonClick()
{
    // A level needs both to be played: a number within the total and data that exists. Otherwise
    // the dialog depends on whether the server knows of higher levels.
    if (levelNo <= MapManager::TOTAL_LEVEL_COUNT && LevelLoader::Exists(levelNo))
        return MapManager::Instance().OnLevelStopClick(levelNo);
    DialogManager::Instance().ShowDialog(NewerVersionHas(levelNo) ? DialogLibrary::NewLevelsDialog
                                                                  : DialogLibrary::MoreLevelsDialog);
}

std::string LevelButton::GetButtonText(int level) const
{
    // Has to agree with the choice of dialog in OnLevelButtonClick. A level past the total keeps
    // its number as long as the server's maximum is above it.
    if (level > MapManager::TOTAL_LEVEL_COUNT && !NewerVersionHas(level)) return Texts::Get("MoreLevelsTitle");
    return Texts::Get("LevelNumber", {std::to_string(level)});
}

void CLStageButton::OnLevelButtonClick()
{
    // Ignores a tap while a dialog is open, so that a quick second tap doesn't open another.
    if (DialogManager::Instance().AreThereActiveDialogs() || !DialogLibrary::CLPrelevelDialog) return;
    if (!LevelLinks::IsLeagueOn()) return;  // the land changes
    PrelevelDialog::Show(DialogLibrary::CLPrelevelDialog, MapLinks::NextStage());
}

std::string CLStageButton::GetButtonText(int stage) const
{
    return Texts::Get("StageNumber", {std::to_string(stage)});
}

void LevelButtonAnimationController::StartParticles()
{
    constexpr float FlashSeconds = 0.8f;
    Button().CurrentParticle->Play();
    SpriteRenderer& flash = *Button().Flash;
    // Starts bright at 0.4 of its size, then grows to full size while it fades. Alpha and scale
    // are set anew each time, as the last run left them at their ends.
    flash.SetAlpha(1);
    Tween::Fade(flash, 0, FlashSeconds).SetEase(Ease::InQuad);
    flash.GetObject().SetLocalScale(0.4f);
    Tween::Scale(flash.GetObject(), 1, FlashSeconds);
    AudioManager::Play(AudioTag::UiLevelUnlock, PlayMode::Frame);
}

void LevelButtonAnimationController::ChangeLevelText()
{
    Button().UpdateLevelButtonText(true);
}

void LevelButtonAnimationController::StartCrownParticles()
{
    if (!LevelButton::IsCrownEventAvailable()) return;
    // Enables the new crown just as its drop clip has it at double size.
    Button().UpdateCrownStage(true);
    switch (CrownDisplay::GetPreviousCrownStage()) {
        case 0:
            return CrownParticles[0]->Play();
        case 1:
        case 2:
            return CrownParticles[1]->Play();
        // From stage 3 on no crown is added, so there is no burst, only the hop of the clip.
        default:
            return;
    }
}

void LevelButtonAnimationController::Receive(const std::string& event)
{
    if (event == "StartParticles") StartParticles();
    if (event == "ChangeLevelText") ChangeLevelText();
    if (event == "StartCrownParticles") StartCrownParticles();
}

}  // namespace game
