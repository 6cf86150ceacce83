/*
 * Builds a full-screen celebration of a new episode and plays it as one timed routine. The
 * template creates the pieces, DialogCreated fills in the current episode's title and picture and
 * hides what is to pop in, and PlayDialogInAnimation starts the routine that brings the pieces out
 * one by one. The map behind changes partway through, or at closing if that comes first; one flag
 * keeps both paths from doing it twice.
 */
#include "game/map/dialogs/EpisodeUnlockedDialog.h"

#include "engine/drawing/Mask.h"
#include "game/core/identity/UserSettings.h"
#include "game/map/Episodes.h"
#include "game/map/MapManager.h"
#include "game/map/dialogs/CurveProps.h"
#include "game/map/page/NewMapPage.h"
#include "game/playscreen/effects/Celebration.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/effects/JapaneseSunNew.h"
#include "game/shell/texts/TM_WaveScale.h"

namespace game {

namespace {

// The window is smaller than the frame and leaves a border of (7.2 - 6.28) / 2 = 0.46 at the
// sides. It sits 0.06 higher, which makes 0.46 above and 0.58 below.
constexpr Vec2 Frame{7.2f, 6.6f}, Window{6.28f, 5.56f};

// The rays end in a colour of zero alpha, so they fade out without a hard edge. Orders 1 and 2
// keep rays and glow behind the front pieces at 20.
Object& AddSun(Object& parent)
{
    Object& object = Object::Create("Sun", &parent);
    auto& sun = object.Add<JapaneseSunNew>();
    sun.Count = 14;
    sun.RayAngle = 13;
    sun.RayLength = 13;
    sun.RayColorInner = Color::Rgb(0xFFE08A).WithAlpha(0.95f);
    sun.RayColorMid = Color::Rgb(0xE86BFF).WithAlpha(0.6f);
    sun.RayColorOuter = Color::Rgb(0x7A4CFF).WithAlpha(0);
    sun.RaySortingLayer = Layer::Dialogs;
    sun.RaySortingOrder = 1;
    auto& glow = Screen(object, Layer::Dialogs, 2).At(0, 0).Picture("effects/glow", {17, 17});
    glow.color = Color::Rgb(0xFFC24A).WithAlpha(0.8f);
    return object;
}

/// Behind a headline of the greatest width.
ParticleSystem& AddTitleSparkles(Object& headline)
{
    return AddEmitter(headline,
                      {.Pictures = {"effects/sparkle", "effects/star"},
                       .Count = 24,
                       .PerSecond = 22,
                       .Duration = 2.5f,
                       .Lifetime = {0.5f, 1},
                       .Speed = {0.5f, 1.8f},
                       .Size = {0.35f, 0.8f},
                       .Rotation = 0,
                       .Spin = {-90, 90},
                       .Box = {8.6f, 1.3f},
                       .Colors = {Color::Rgb(0xFFF3B0), White, Color::Rgb(0xFFD23E)},
                       .SizeOverLife = {0.2f, 1, 0.3f}},
                      Layer::Dialogs, 15);
}

void BuildCelebration(EpisodeUnlockedDialog& dialog, DialogPage& page)
{
    dialog.ReferenceHeight = 12.8f;
    Object& root = dialog.GetObject();
    auto& night = page.At(0, 0).Picture("effects/pixel", {1, 1});
    night.color = Color::Rgb(0x35229A).WithAlpha(0.94f);
    dialog.BackgroundSpriteRenderer = night;
    dialog.Sun = AddSun(root);

    Screen front = Screen(root, Layer::Dialogs, 20);
    Screen frame = front.At(0, 0.2f).Group({}, "Frame");
    dialog.FrameTransform = frame.GetObject();
    frame.At(0, 0).Picture("ui/panel", Frame);
    Screen view = frame.At(0, 0.06f).Group({}, "View");
    auto& window = view.GetObject().Add<Mask>();
    window.layer = Layer::Dialogs;
    window.area = Rect::Around({}, Window);
    auto& land = view.At(0, 0).Picture("effects/pixel");
    land.masking = Renderer::Masking::Inside;
    dialog.MapRenderer = land;
    auto& flash = view.At(0, 0).Picture("effects/pixel", Window);
    flash.masking = Renderer::Masking::Inside;
    flash.color = White.WithAlpha(0);
    dialog.Flash = flash;

    Screen ribbon = front.At(0, -3.35f).Group({}, "Ribbon");
    dialog.RibbonTransform = ribbon.GetObject();
    ribbon.At(0, 0).Picture("map/land_ribbon_league");
    auto& title = ribbon.At(0, 0).Value("", "title", {5.6f, 0.9f});
    auto& wave = title.GetObject().Add<TM_WaveScale>();
    wave.SetParameters(0.3f, 0.03f, 2.8f);  // more would make the letters run into one another
    dialog.EpisodeTitle = title;
    dialog.EpisodeUnlockedTitle = front.At(0, 4.6f).Text("EpisodeUnlocked", "shout", {7.2f, 1.6f});
    dialog.TitleBounceParticle = AddTitleSparkles(front.At(0, 4.6f).Group({}, "Sparkles").GetObject());
    auto& next = front.At(0, -5.3f).Button("Continue", "wideGreen", Call(dialog, &Dialog::Close));
    dialog.ContinueButton = next.GetObject();
    dialog.UnlockParticle = AddStarBurst(frame.GetObject(), 70, 15, 10);
    dialog.UnlockParticle->radius = 3;
    dialog.UnlockParticle->fromEdge = true;
    dialog.UnlockParticle->size = {0.4f, 0.9f};
    dialog.FrameParticle = AddStarBurst(frame.GetObject(), 45, 9, 10);
    dialog.FrameParticle->radius = 2.5f;
    dialog.ConfettiParticle = AddConfetti(root, {}, 90);
    dialog.ConfettiParticle->playsOnCreation = false;  // but when the land is seen
}

// Activates a hidden part and brings it to scale 1, going slightly past it before settling. From 0
// it grows; from 2.2, as the headline does, it shrinks into place.
void PopIn(Object& part, float from, float seconds)
{
    part.SetActive(true);
    part.SetLocalScale(from);
    Tween::Scale(part, 1, seconds).SetEase(Ease::OutBack, 1.4f);
}

}  // namespace

const Template EpisodeUnlockedDialog::Prefab =
    DialogTemplate<EpisodeUnlockedDialog>("EpisodeUnlockedDialog", BuildCelebration, "");

void EpisodeUnlockedDialog::DialogCreated()
{
    FullscreenDialog::DialogCreated();
    int episode = MapManager::Instance().CurrentEpisodeNo;
    const CurveProps& curve = CurveProps::Of(episode);
    EpisodeTitle->text = Episodes::Title(episode);
    EpisodeTitle->GetObject().SetLocalPosition({0, curve.OnRibbon()});
    EpisodeTitle->GetObject().Get<TM_WaveScale>()->VertexCurve2 = curve.Curve();
    MapRenderer->sprite = Sprites::Get(Episodes::Picture(episode));
    // Fits the picture to the window's width: one 12.56 wide gets scale 0.5. Its height follows,
    // and the mask cuts off what is too tall.
    MapRenderer->GetObject().SetLocalScale(Window.x / MapRenderer->sprite->Size().x);
    ResizeTitleBounceParticle();
    CameraHelper::ViewChanged.Listen(*this, &EpisodeUnlockedDialog::LayOut);
    // Celebrate activates these again. The title sits on the ribbon but is hidden on its own as
    // well, so the ribbon can appear first without it.
    for (auto& part : {FrameTransform, RibbonTransform, ContinueButton, Sun})
        part->SetActive(false);
    for (auto& text : {EpisodeTitle, EpisodeUnlockedTitle})
        text->GetObject().SetActive(false);
    // Stays the last step, because it leaves the method when music is off. The flag remembers that
    // this dialog stopped the song, so closing starts none for a player without music.
    if (!UserSettings::Instance().IsMusicEnabled()) return;
    AudioManager::StopSong();
    shouldResumeMusic = true;
}

void EpisodeUnlockedDialog::ResizeTitleBounceParticle()
{
    constexpr float Widest = 8.45f, LessEachUnit = 0.083f;
    // A headline 6.45 wide misses 2 units, so the sparkles get scale 1 - 0.083 * 2 = 0.834. At
    // 8.45 or more their scale is left alone.
    const float missing = Widest - EpisodeUnlockedTitle->PreferredSize().x;
    if (missing > 0) TitleBounceParticle->GetObject().SetLocalScale(1 - LessEachUnit * missing);
}

void EpisodeUnlockedDialog::LayOut()
{
    GetObject().SetPosition(CameraHelper::Center);
    // The pieces are children of a dialog that may be scaled, so view sizes are divided by that
    // scale: a view 10 wide at scale 0.5 needs 20 local units. The confetti starts 1 local unit
    // above the top edge.
    float scale = GetObject().LocalScale().x;
    Object& night = BackgroundSpriteRenderer->GetObject();
    night.SetLocalScale({CameraHelper::Width / scale, CameraHelper::Height / scale, 1});
    ConfettiParticle->GetObject().SetLocalPosition({0, CameraHelper::Height / scale / 2 + 1});
}

void EpisodeUnlockedDialog::PlayDialogInAnimation()
{
    LayOut();
    // Half a turn in 8 seconds, added on at each loop, so the sun goes round in 16 seconds without
    // jumping back.
    Tween::Rotate(*Sun, -180, 8).SetRelative().SetEase(Ease::Linear).SetLoops(-1, Loop::Incremental);
    Tween::Fade(*BackgroundSpriteRenderer, 0, 0.25f).From();
    EnableColliders();
    StopRoutines();
    StartRoutine(Celebrate());
}

// Counted from the start, the headline comes at 0.2 seconds, the frame at 0.4, sun and flash at
// 0.9, the ribbon at 1.03, confetti and new land at 1.26, the title at 1.71 and the button at
// 2.61. Changing one wait moves everything after it.
Routine EpisodeUnlockedDialog::Celebrate()
{
    co_await Seconds{0.2};
    AudioManager::Play(AudioTag::UiEpisodeUnlockCelebration, PlayMode::Frame);
    PopIn(EpisodeUnlockedTitle->GetObject(), 2.2f, 0.35f);
    co_await Seconds{0.2};
    AudioManager::Play(AudioTag::UiEpisodeUnlockLand, PlayMode::Frame);
    PopIn(*FrameTransform, 0, 0.45f);
    UnlockParticle->Play();
    TitleBounceParticle->Play();
    co_await Seconds{0.5};
    PopIn(*Sun, 0.3f, 0.5f);
    Flash->SetAlpha(0.9f);
    Tween::Fade(*Flash, 0, 0.5f);
    FrameParticle->Play();
    co_await Seconds{0.13};
    AudioManager::Play(AudioTag::UiEpisodeUnlockLand, PlayMode::Frame);
    PopIn(*RibbonTransform, 0, 0.3f);
    co_await Seconds{0.23};
    ConfettiParticle->Play();
    ShowNewLand();
    PlayedIn();
    co_await Seconds{0.45};
    EpisodeTitle->GetObject().SetActive(true);
    EpisodeTitle->GetObject().Get<TM_WaveScale>()->Animate();
    co_await Seconds{0.9};
    PopIn(*ContinueButton, 0, 0.35f);
}

void EpisodeUnlockedDialog::ShowNewLand()
{
    // Without a map the exchange isn't reached and the flag stays unset. With one, the first call
    // sets the flag and later calls return here.
    MapManager* map = MapManager::InstanceOrNull();
    if (!map || std::exchange(hasNewLand, true)) return;
    map->NewMapContent->LoadMapAsset(map->CurrentEpisodeNo);
    map->NewMapContent->CurrentLevelButton().UpdateLevelButton(true);
}

void EpisodeUnlockedDialog::OnDialogClosed()
{
    // Makes up for a celebration that was closed before it reached the new land; otherwise it
    // changes nothing.
    ShowNewLand();
    FullscreenDialog::OnDialogClosed();
    if (shouldResumeMusic) AudioManager::PlaySong();
}

}  // namespace game
