/*
 * Shows the result of a won level and leads on to the next scene. Win stores the result and has to
 * run before the dialog animates in, since PlayDialogInAnimation starts the star flight and the
 * score count from it. Each star that lands calls StarLanded, and the end of the whole flight
 * starts the shines. The Continue button hurries the flight and calls Close, which picks the
 * scene.
 */
#include "game/playscreen/dialogs/end/WinDialog.h"

#include "engine/files/Texts.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/identity/Constants.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/playscreen/dialogs/LevelTitle.h"
#include "game/playscreen/dialogs/end/StarSlider.h"
#include "game/playscreen/effects/Celebration.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Rays.h"

namespace game {

namespace {

// Indexed like WinDialog::Stars, from left to right. The middle star sits higher and is larger;
// the outer two lean by the same angle to opposite sides.
constexpr struct {
    Vec2 Rest;
    float Turn, Scale;
} StarPlaces[] = {{{-1.88f, -0.17f}, 12, 1}, {{0, 0.14f}, 0, 1.2f}, {{1.88f, -0.17f}, -12, 1}};

/// The characters look over the ribbon and cheer.
void AddCheers(WinDialog& dialog)
{
    constexpr float Size = 0.5f;
    constexpr int BehindTheFrame = -10;
    // The ribbon is found through the title, so TitleLabel must be set before this is called.
    Object& ribbon = *dialog.TitleLabel->GetObject().Parent();
    dialog.GetObject().Get<DialogFrame>()->header = 2.35f;
    // The rays lie at -11, behind the three characters at -10, -8 and -6.
    Screen back(ribbon, Layer::Dialogs, BehindTheFrame - 1);
    AddRays(back.At(0, 0.6f), 13, Color::Rgb(0xFFC24A).WithAlpha(0.8f)).effect.additive = 0.7f;
    Object& stage = back.At(0, 0).Group({}, "Cheers").GetObject();
    stage.SetLocalScale(Size);
    dialog.Cheers = {Dancer::Add(stage, "rudno", {-3.7f, 0.05f}, Layer::Dialogs, BehindTheFrame),
                     Dancer::Add(stage, "tazlo", {3.7f, 0.2f}, Layer::Dialogs, BehindTheFrame + 2),
                     Dancer::Add(stage, "pemko", {0, 0.35f}, Layer::Dialogs, BehindTheFrame + 4)};
    Renderer::MarkDecoration(stage);
}

/// In front of all that they fly past.
void AddStars(WinDialog& dialog, Screen tray)
{
    for (int i = 0; i < int(dialog.Stars.size()); ++i) {
        auto place = StarPlaces[i];
        // The group stays at the resting place and only the picture inside it moves, so each
        // flight can end at the local origin.
        Screen star = tray.At(place.Rest.x, place.Rest.y).Group({}, "Star");
        auto& picture = star.At(0, 0).Picture("dialogs/star");
        picture.GetObject().SetLocalRotation(place.Turn);
        // The numbers for the burst grow with each star: 22, 30, 38 and 5, 6, 7.
        dialog.Stars[i] = {star.GetObject(), picture, AddStarBurst(star.GetObject(), 22 + 8 * i, 5 + float(i))};
    }
}

}  // namespace

const Template WinDialog::Prefab = DialogTemplate<WinDialog>("WinDialog", [](WinDialog& dialog, DialogPage& page) {
    Screen tray = page.Group({6.2f, 2.5f});
    dialog.Tray = tray.GetObject();
    AddRays(tray.At(0, 0), 7.5f);
    tray.At(0, 0).Picture("dialogs/star_tray");
    dialog.ScoreLabel = page.Value("", "result");
    Screen goals = page.Group({6, 1.3f});
    for (auto& cell : dialog.Goals) {
        Screen goal = goals.At(0, 0).Group({}, "Goal");
        cell.Place = goal.GetObject();
        cell.Icon = goal.At(0, 0).Picture("goals/cube_yellow");
        goal.At(0.35f, -0.4f).Picture("ui/check", {0.65f, 0.65f});
    }
    Weighty::Mark(page.Button("Continue", "wideGreen", Call(dialog, &WinDialog::ContinueButton)));
    // The tip is left out for players who have won no more than LevelsWithout levels, and for
    // those whose adverts are removed.
    if (LevelHelper::Instance().GetHighestLevelUserWon() > AdvertLink::LevelsWithout && !AdvertLink::AreRemoved())
        page.Text("RemoveAdsTip", "small");
    dialog.TitleLabel = page.Title("Level", "green");  // in front of the rays
    // The order matters from here: the cheers need the title, and the stars come later so that
    // they pass in front.
    AddCheers(dialog);
    AddStars(dialog, page.On(*dialog.Tray));
    dialog.Fountain = AddConfettiFountain(*dialog.Tray, 950);
});

void WinDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    // Kept in a member, so the block lasts as long as the dialog holds it.
    taps = TapBlock::Take();
    // Hidden until its own flight begins; a star that was not earned stays hidden.
    for (Star& star : Stars)
        star.Picture->GetObject().SetActive(false);
}

void WinDialog::PlayDialogInAnimation()
{
    SimpleDialog::PlayDialogInAnimation();
    float delay = 0;
    // The characters start one after the other, at 0.13, 0.26 and 0.39 seconds. They dance again
    // each time the dialog comes back, unlike the award below.
    for (auto& character : Cheers)
        character->Dance(delay += 0.13f);
    if (std::exchange(isAwarded, true)) return;  // another dialog has come between
    AudioManager::PlayStinger(Stingers::StingerLevelComplete, false);
    PlayStars();
    CountUp();
}

void WinDialog::Win(const Level& level, const LevelResult& result)
{
    levelNo = result.LevelNo;
    // True only when level 1 is won and no later level had been reached before. Close then goes
    // straight to level 2.
    isFirstEver = levelNo == 1 && result.FormerHighest <= 1;
    PrepareGoals(level);
    TitleLabel->text = TitleAfterLevel(levelNo, true);
    stars = result.Stars;
    score = result.Score;
    FriendsStrip::ShowBelow(*this, levelNo, FriendsStrip::Occasion::Won);
}

void WinDialog::CountUp()
{
    ShowScore(0);
    Tween::Number(
        0, 1, 1.1f, [self = Ref<WinDialog>(this)](float part) { self->ShowScore(int(float(self->score) * part)); },
        this)
        .SetDelay(0.5f)
        .SetEase(Ease::OutQuad)
        .OnComplete([self = Ref<WinDialog>(this)] {
            // Shows the whole number itself, because the way through float can round a very large
            // score.
            self->ShowScore(self->score);
            Tween::PunchScale(self->ScoreLabel->GetObject(), {0.18f, 0.18f, 0}, 0.3f);
        });
}

void WinDialog::ShowScore(int score)
{
    ScoreLabel->text = Texts::Get("Score") + ": <color=#CA2A39>" + std::to_string(score) + "</color>";
}

// Called by the flight of each star at the moment it touches the tray. `star` must be 0 to 2, as
// it picks the sound and the particles. Only the third star sets off the confetti.
void WinDialog::StarLanded(int star)
{
    AudioManager::Play(std::array{AudioTag::UiPopupStar1, AudioTag::UiPopupStar2, AudioTag::UiPopupStar3}[star],
                       PlayMode::Frame);
    if (Stars[star].Particle) Stars[star].Particle->Play();
    if (star == 2) Fountain->Play();
    // Each is heavier than the last one.
    const float weight = 0.05f + 0.02f * float(star);
    // The tray gets wider and flatter for a moment, by 0.05, 0.07 and 0.09 for the three stars.
    Tween::PunchScale(*Tray, {weight, -weight, 0}, 0.25f);
    Object& dialog = GetObject();
    Tween::Shake(dialog, 0.22f, {0.3f * weight, 2 * weight, 0}, 14);
}

void WinDialog::PrepareGoals(const Level& level)
{
    int count = int(level.Goals.size());
    for (int i = 0; i < int(Goals.size()); ++i) {
        Goals[i].Place->SetActive(i < count);
        if (i >= count) continue;
        ItemType type = level.Goals[i].Type;
        Goals[i].Icon->sprite = SharedImageLibrary::GetGoalSpriteByItemType(type);
        Goals[i].Icon->GetObject().SetLocalScale(SharedImageLibrary::GoalImageScale(type));
        // Centres the row around 0: three goals stand at -1.35, 0 and 1.35, two at -0.675 and
        // 0.675.
        Goals[i].Place->SetLocalPosition({1.35f * (float(i) - float(count - 1) / 2), 0});
    }
}

// Puts one short flight per earned star into a common sequence. `stars` must not be more than 3,
// the size of Stars and StarPlaces. With no stars only the pauses run, and the completion still
// follows.
void WinDialog::PlayStars()
{
    Sequence all(*this);
    all.AppendInterval(0.2f);
    for (int i = 0; i < stars; ++i) {
        Object& star = Stars[i].Picture->GetObject();
        float scale = StarPlaces[i].Scale;
        // Starts far above the tray and five times as large, as if it came from the viewer's side.
        star.SetLocalPosition({(i - 1) * 2.f, 8});
        star.SetLocalScale(5);
        Sequence fly;
        // Shown only now; before its turn the star would hang large above the dialog.
        fly.Call(0, [star = Ref<Object>(star)] { star->SetActive(true); });
        // The star lands a little too small and too low, springs back to 1.05 of its scale, then
        // settles at its exact size.
        fly.Append(Tween::Scale(star, 0.9f * scale, 0.3f).SetEase(Ease::InCubic));
        fly.Join(Tween::LocalMove(star, {0, -0.12f}, 0.3f).SetEase(Ease::InCubic));
        fly.Call([self = Ref<WinDialog>(this), i] { self->StarLanded(i); });
        fly.Append(Tween::Scale(star, 1.05f * scale, 0.08f).SetEase(Ease::Linear));
        fly.Join(Tween::LocalMove(star, {}, 0.08f).SetEase(Ease::Linear));
        fly.Append(Tween::Scale(star, scale, 0.06f).SetEase(Ease::Linear));
        // The flights overlap in time but not in landing: they start at 0.6, 0.9 and 1.2 seconds
        // and land 0.3 seconds later.
        all.Insert(0.6f + 0.3f * float(i), fly);
    }
    all.AppendInterval(0.2f);
    all.OnComplete([self = Ref<WinDialog>(this)] {
        if (self) self->StartShines();
    });
    // Kept so that ContinueButton can speed it up.
    winSequence = all;
}

void WinDialog::StartShines()
{
    // The index becomes the order of the slider, which spaces the shines. Only earned stars get
    // one.
    for (int i = 0; i < stars; ++i)
        Stars[i].Picture->GetObject().Add<StarSlider>(i);
}

void WinDialog::ContinueButton()
{
    // At 50 times the speed, the rest of a flight of about two seconds passes in some 0.04
    // seconds, so its steps still run instead of being cut off.
    winSequence.SetTimeScale(50);
    Close();
}

// Leaves by loading a scene and doesn't call the base class. The guard makes the advert and the
// scene load happen once, however often it is called.
void WinDialog::Close()
{
    if (std::exchange(closing, true)) return;
    AdvertLink::ShowInterstitialSometimes(levelNo);
    if (LevelLoaderController::IsLevelTest()) {
        MorvexSceneManager::Load(Scenes::LevelLoader);
        return;
    }
    // Names the level that comes next: after level 7 the tag is "8". A level test has returned
    // before this and leaves the tag alone.
    PlayerLink::setPushTag(Constants::PushLevelTag, std::to_string(levelNo + 1));
    if (isFirstEver) {
        // Both values are set before the scene loads, so that they are in place when it starts.
        LevelBuilder::CurrentLevelNo = 2;
        LevelBuilder::LevelStartType = LevelBuilder::LevelStart_Auto;
        MorvexSceneManager::Load(Scenes::GamePlay);
    } else {
        MorvexSceneManager::Load(Scenes::Map);
    }
}

}  // namespace game
