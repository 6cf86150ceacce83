/*
 * Runs the loading screen as a small state machine around two numbers: shown, how far the cover
 * has faded in, and turn, which goes up with each request to show or hide. A show request blocks
 * touches, switches on the parts for its type, waits for a tip picture if there is one, then fades
 * in and reports. A hide request fades out, then gives touches and memory back. Since routines and
 * fades last over many frames, they compare turn with the value they began with and give up when a
 * newer request has come.
 */
#include "game/shell/loading/LoadingScreenDisplayer.h"

#include <array>

#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/files/Texts.h"
#include "engine/input/Input.h"
#include "engine/resources/Resources.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/GameLinks.h"
#include "game/shell/loading/LoadingInfoDialog.h"
#include "game/shell/loading/LoadingScreenResizer.h"
#include "game/shell/start/InitialSceneController.h"

namespace game {

namespace {

constexpr Color CarLoadingBackgroundColorPink{0.7529412f, 0.23921569f, 0.28627452f, 1};
constexpr Color CarLoadingBackgroundColorBlack{0, 0, 0, 0.627451f};
constexpr double ResourceSeconds = 10;
/// Beside every scene, where only its own camera looks.
constexpr Vec3 Place{-200, 0, 0};

/// The character that says goodbye to a level.
LoadingType CharacterAfter(int level)
{
    // The first five levels have a fixed picture; any other number draws one of three characters
    // at random. The draw relies on Random::Range leaving out its upper bound, as index 3 would
    // lie past the array.
    switch (level) {
        case 1:
        case 3:
            return LoadingType::Rudno;
        case 2:
            return LoadingType::Pemko;
        case 4:
            return LoadingType::Tazlo;
        case 5:
            return LoadingType::RandomRocket;
        default: {
            constexpr std::array Characters{LoadingType::Pemko, LoadingType::Rudno, LoadingType::Tazlo};
            return Characters[std::size_t(Random::Range(0, int(Characters.size())))];
        }
    }
}

/// Whose picture a type shows.
LoadingType InfoOf(LoadingType type, const std::string& bottomLineKey)
{
    // None leads to an empty path and so to no picture. A type that has no tip of its own, such as
    // Default, falls back to Pemko.
    switch (type) {
        case LoadingType::Initial:
        case LoadingType::Loading:
        case LoadingType::FacebookLoading:
            return LoadingType::None;
        case LoadingType::ToMap:
            return bottomLineKey == "Refreshing" ? LoadingType::Pemko : CharacterAfter(GameLinks::CurrentLevelNo);
        default:
            return LoadingInfoDialog::PathOf(type).empty() ? LoadingType::Pemko : type;
    }
}

}  // namespace

LoadingScreenDisplayer& LoadingScreenDisplayer::Make()
{
    // The older one must be gone before the new one is added, hence DestroyNow. If it was on
    // display, its Destroyed switches touches on again.
    if (auto* older = InstanceOrNull()) older->GetObject().DestroyNow();
    return Object::Create("LoadingScreen").Add<LoadingScreenDisplayer>();
}

void LoadingScreenDisplayer::Created()
{
    GetObject().KeepAcrossScenes();
    Build();
}

void LoadingScreenDisplayer::Build()
{
    Object& group = Object::Create("RenderGroup", &GetObject());
    Object& view = Object::Create("Camera", &group);
    auto& camera = view.Add<Camera>();
    camera.depth = 100;
    // What the game has drawn stays beneath, so that the cover can fade over it.
    camera.clears = false;

    Screen screen(group, Layer::Dialogs);
    splash = Splash::Build(screen, camera);
    carBackground = screen.Picture("effects/pixel");
    BuildCar(screen);
    Object& center = Object::Create("CenterPanel", &group);

    Screen front(group, Layer::Dialogs, 1000);
    loadingText = front.Text("Loading", "loading", {6.4f, 0});

    auto& sizer = group.Add<LoadingScreenResizer>();
    sizer.CurrentMainCamera = camera;
    sizer.CenterPanel = center;
    sizer.LoadingText = loadingText;
    // Comes before the layout below, which reads the camera's size.
    sizer.SetCameraSize();
    renderGroup = sizer;

    float height = 2 * camera.orthographicSize, aspect = camera.Aspect();
    // Measured up from the lower edge: in a view 20 high the text stands at -9.3 on wide screens
    // and at -8.55 on narrow ones.
    loadingText->GetObject().SetLocalPosition({0, (aspect >= 0.75f ? 0.7f : 1.45f) - height / 2});
    if (aspect >= 0.75f) loadingText->fontSize *= 0.8f;
    carBackground->size = {2 * height, height};  // whatever shape the window takes
    // Remembers the names while the sprites are still set, since KeepLargePictures clears the
    // sprites and later finds them again by name. A new large picture is included only if its name
    // begins with "loading/" and it is built before this loop.
    for (auto* picture : group.GetAll<SpriteRenderer>())
        if (picture->sprite->name.starts_with("loading/")) largePictures.push_back({picture, picture->sprite->name});
    group.SetActive(false);
}

void LoadingScreenDisplayer::BuildCar(Screen& screen)
{
    Screen drawing = screen.Group({}, "CarLoading");
    drawing.At(0, 0).Picture("loading/car_body");
    // Both wheels use one sprite, so they get names of their own for the clip's tracks to tell
    // them apart.
    drawing.At(-1.12f, -0.96f).Picture("loading/car_wheel").GetObject().SetName("BackWheel");
    drawing.At(1.16f, -0.96f).Picture("loading/car_wheel").GetObject().SetName("FrontWheel");
    car = drawing.GetObject();

    using Property = Clip::Property;
    auto& animator = car->Add<Animator>();
    animator.first = "loading_animation";
    animator.unscaled = true;
    Clip& clip = animator.clips[animator.first];
    clip.duration = 0.6f;
    clip.loops = true;
    // The tracks end on the pose they began with, a full turn for the wheels and height 0 for the
    // body, so the loop has no visible seam.
    clip.tracks = {{"car_body", Property::Y, {{0, 0}, {0.3f, 0.07f}, {0.6f, 0}}},
                   {"BackWheel", Property::Rotation, {{0, 0}, {0.6f, -360, Ease::Linear}}},
                   {"FrontWheel", Property::Rotation, {{0, 0}, {0.6f, -360, Ease::Linear}}}};
}

void LoadingScreenDisplayer::FirstFrame()
{
    // The camera has told its sizes where scenes have theirs.
    GetObject().SetPosition(Place);
}

void LoadingScreenDisplayer::Destroyed()
{
    // Without this, touches would stay off after a screen that is destroyed while it covers the
    // game.
    if (isDisplayed) Input::SetTouchEnabled(true);
}

void LoadingScreenDisplayer::ShowLoading(LoadingType type, std::function<void()> onComplete,
                                         const std::string& bottomLineKey)
{
    StartRoutine(GetShowLoadingEnumerator(type, std::move(onComplete), bottomLineKey));
}

// The key is taken by value because the routine goes on after the caller's string may be gone. A
// request that is overtaken ends quietly: its onComplete is not called.
Routine LoadingScreenDisplayer::GetShowLoadingEnumerator(LoadingType type, std::function<void()> onComplete,
                                                         std::string bottomLineKey)
{
    LogManager::Debug(LogTags::LoadingScreenDisplayer, "Loading screen with type {0}", type);
    int mine = ++turn;
    fade.Kill();
    isDisplayed = true;
    isFadingOut = false;
    Input::SetTouchEnabled(false);
    ShowParts(type, bottomLineKey);
    std::string path = LoadingInfoDialog::PathOf(InfoOf(type, bottomLineKey));
    // The cover waits for the picture, so both begin to fade in together. If the picture can't be
    // had, the cover fades in without it.
    if (!path.empty()) co_await ShowInfo(path);
    if (turn != mine) co_return;
    co_await DoFade(1, InstantFade || type == LoadingType::Initial);
    if (turn != mine) co_return;
    LogManager::Debug(LogTags::LoadingScreenDisplayer, "Loading Fade In Completed");
    if (onComplete) onComplete();
}

void LoadingScreenDisplayer::Show(const Ref<SpriteRenderer>& part, float alpha)
{
    part->GetObject().SetActive(true);
    parts.push_back({part.Get(), alpha});
}

void LoadingScreenDisplayer::KeepLargePictures(bool kept)
{
    // Clearing the sprites only drops these references; the memory is given back by
    // UnloadPictures, which follows a fade out.
    for (auto& [picture, name] : largePictures)
        picture->sprite = kept ? Sprites::Get(name) : nullptr;
}

void LoadingScreenDisplayer::ShowParts(LoadingType type, const std::string& bottomLineKey)
{
    if (info) info->GetObject().Destroy();
    info = nullptr;
    parts.clear();
    // Everything is switched off first, so that nothing of the previous type remains and the cases
    // below name only what they need.
    for (auto& part :
         {splash.background, splash.rays, splash.top, splash.bottom, splash.logo, splash.logoShadow, carBackground})
        part->GetObject().SetActive(false);
    car->SetActive(false);
    renderGroup->GetObject().SetActive(true);

    loadingText->text = Texts::Get(bottomLineKey.empty() ? "Loading" : bottomLineKey);
    bool hasText = !bottomLineKey.empty();
    KeepLargePictures(type == LoadingType::Initial || type == LoadingType::Loading ||
                      type == LoadingType::FacebookLoading);
    switch (type) {
        case LoadingType::Loading:
        case LoadingType::FacebookLoading:
            car->SetActive(true);
            carBackground->color =
                type == LoadingType::FacebookLoading ? CarLoadingBackgroundColorPink : CarLoadingBackgroundColorBlack;
            // The colour is set just before, so its alpha is the full value here: about 0.63 for
            // black and 1 for pink.
            Show(carBackground, carBackground->Alpha());
            for (auto* picture : car->GetAll<Renderer>())
                parts.push_back({picture});
            break;
        case LoadingType::Initial:
            Show(splash.background);
            Show(splash.rays, Splash::RaysAlpha);
            Show(splash.top);
            Show(splash.bottom);
            Show(splash.logoShadow, Splash::ShadowAlpha);
            Show(splash.logo);
            hasText = true;
            break;
        default:
            Show(splash.background);
            hasText |= type != LoadingType::Default;
            break;
    }
    // Without a key, the car and the Default type show no text, while the splash and the other
    // types fall back to "Loading".
    loadingText->GetObject().SetActive(hasText);
    parts.push_back({loadingText.Get()});
    // Brings the new parts to the current level, so a request that comes in the middle of a fade
    // goes on from there. At 0.5, the splash rays with their alpha of 0.3 get 0.15.
    SetShown(shown);
    if (type == LoadingType::Initial) InitialSceneController::Leave();
}

Routine LoadingScreenDisplayer::ShowInfo(std::string path)
{
    int mine = turn;
    auto load = Resources::LoadTemplate(path);
    double latest = Clock::RealTime() + ResourceSeconds;
    // A picture that fails or takes longer than ten seconds must not hold up the change of scenes;
    // found is then checked before use.
    co_await Until{[load, latest] { return load->loaded->IsDone() || Clock::RealTime() >= latest; }};
    if (turn != mine || !load->found) co_return;
    info = load->found->Instantiate<LoadingInfoDialog>(renderGroup->CenterPanel.Get());
    info->Init(*renderGroup->CurrentMainCamera);
    // Hidden until its sprites are ready, or it would appear piece by piece.
    info->Fade(0, 0, 0);
    co_await Until{[this] { return Sprites::AreReady(renderGroup->GetObject()); }};
    // The dialog may have been destroyed during the wait, and a newer request has its own.
    if (turn != mine || !info) co_return;
    info->Fade(0, 1, InstantFade ? 0 : FadeDuration);
}

void LoadingScreenDisplayer::SetShown(float part)
{
    shown = part;
    for (auto& [renderer, alpha] : parts)
        if (renderer) renderer->SetAlpha(alpha * part);
}

Tween LoadingScreenDisplayer::DoFade(float to, bool instant)
{
    fade.Kill();
    // Starts from the present level, not from 0 or 1: a fade out that interrupts a fade in at 0.4
    // goes from 0.4 to 0, still over the whole duration.
    fade = Tween::Number(
        shown, to, instant ? 0 : FadeDuration, [self = Ref(this)](float part) { self->SetShown(part); }, this);
    // Takes effect in this very call instead of when the tween next runs.
    if (instant) SetShown(to);
    return fade;
}

void LoadingScreenDisplayer::StartFadeOut(std::function<void()> onComplete, bool hideImages)
{
    LogManager::Debug(LogTags::LoadingScreenDisplayer, "Fade out requested.");
    // Also stops a show request that is still waiting or fading in.
    int mine = ++turn;
    isFadingOut = true;
    if (hideImages) {
        splash.background->GetObject().SetActive(false);
        car->SetActive(false);
    }
    if (info) info->Fade(1, 0, InstantFade ? 0 : FadeDuration);
    DoFade(0, InstantFade).OnComplete([self = Ref(this), mine, onComplete = std::move(onComplete)] {
        if (self->turn != mine) return;
        // Comes before the callback, which thus finds touches enabled and the screen no longer
        // displayed, and may show it again at once.
        self->FadedOut();
        if (onComplete) onComplete();
    });
}

void LoadingScreenDisplayer::FadedOut()
{
    LogManager::Debug(LogTags::LoadingScreenDisplayer, "Loading Fade Out Completed");
    isDisplayed = isFadingOut = false;
    Input::SetTouchEnabled(true);
    renderGroup->GetObject().SetActive(false);
    if (info) info->GetObject().Destroy();
    info = nullptr;
    KeepLargePictures(false);
    StartRoutine(UnloadPictures());
}

Routine LoadingScreenDisplayer::UnloadPictures()
{
    co_await NextFrame{};  // until then the character or tip is still there
    Resources::UnloadUnused();
}

}  // namespace game
