/*
 * Puts the shell together and loads the first scene. StartGame registers the shell's own scenes,
 * gives the map and the level a plain scene where none is registered yet, then registers dialogs
 * and sets the hooks that let an inspection ask about loading, open dialogs and sounds. The
 * folders above must therefore have registered their scenes before it is called.
 */
#include "game/shell/StartGame.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/scene/SceneManager.h"
#include "game/core/Inspection.h"
#include "game/core/PerStart.h"
#include "game/shell/GameLinks.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/messages/ConsentDialog.h"
#include "game/shell/dialogs/messages/ForceUpdateDialog.h"
#include "game/shell/dialogs/messages/QuitDialog.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/levelloader/LevelLoaderController.h"
#include "game/shell/loading/LoadingInfoDialog.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Covering.h"
#include "game/shell/screens/Screen.h"
#include "game/shell/start/InitialSceneController.h"
#include "game/shell/start/StartSceneController.h"

namespace game {

namespace {

void RegisterStandIn(Scenes scene, void (*build)())
{
    // The first registration wins: a real map or level registered earlier keeps its place.
    std::string name = MorvexSceneManager::GetSceneName(scene);
    if (!SceneManager::IsRegistered(name)) SceneManager::Register(name, build);
}

/// A scene that somebody can look at while it has no content of its own.
void BuildPlainScene(const std::string& title)
{
    Object& view = Object::Create("Camera");
    auto& camera = view.Add<Camera>();
    view.Add<CameraSizer>();
    view.Add<SpriteButtonListener>();
    DialogLibrary::AddToScene();
    Screen screen(Object::Create("Screen"));
    screen.Picture("NewMapAssets/NewMapGame001").GetObject().Add<Covering>().camera = camera;
    screen.Value(title, "banner");
}

/// Those since it was asked last, each with the game time. The first question only starts listening.
Inspection::Json TellSounds()
{
    // Being static, the list outlives the call, and the handler can use it without a capture. Each
    // question sets the same handler again.
    static PerStart<Inspection::Json> heard = Inspection::Json::array();
    AudioManager::Instance().OnPlayed = [](const AudioClip& clip) {
        // Rounded to hundredths of a second: 12.3456 becomes 12.35.
        heard.push_back({{"sound", clip.Name()}, {"at", std::round(Clock::Time() * 100) / 100}});
    };
    // Hands over what was heard and leaves an empty array, so no sound is told twice.
    return std::exchange<Inspection::Json>(heard, Inspection::Json::array());
}

/// While the window opens: what is seen first, and what any map shows.
void StartReading()
{
    for (const char* onPage :
         {"effects/pixel", "loading/splash_up", "loading/logo", "map/level_button", "effects/glow", "ui/icon_coin"})
        Sprites::IsReady(Sprites::Get(onPage));
}

}  // namespace

void StartGame()
{
    SceneManager::Register("InitialScene", InitialSceneController::BuildScene);
    SceneManager::Register("StartScene", StartSceneController::BuildScene);
    SceneManager::Register("EmptyScene", [] { Object::Create("Camera").Add<Camera>(); });
    RegisterStandIn(Scenes::Map, [] { BuildPlainScene("Map"); });
    RegisterStandIn(Scenes::GamePlay, [] {
        // The number is read when the scene is built, not when it is registered, so it names the
        // level chosen by then.
        BuildPlainScene("Level " + std::to_string(GameLinks::CurrentLevelNo));
        // Here no real level exists to report its pictures, so the plain scene sets the flag in
        // its place.
        GameLinks::BackgroundAssetsLoaded = true;
    });
    SceneManager::Register(MorvexSceneManager::GetSceneName(Scenes::LevelLoader), LevelLoaderController::BuildScene);
    LoadingInfoDialog::Register();
    ConsentDialog::Register();
    ForceUpdateDialog::Register();
    DialogLibrary::QuitDialog = &QuitDialog::Prefab;
    // Counts as loading during a scene switch, for the whole start scene, and while the loading
    // screen is displayed. That screen may not exist yet, hence the question for null.
    Inspection::isLoading = [] {
        auto* screen = LoadingScreenDisplayer::InstanceOrNull();
        return MorvexSceneManager::IsInLoading() || MorvexSceneManager::CurrentScene() == Scenes::Start ||
               (screen && screen->IsLoadingBeingDiplayed());
    };
    Inspection::Register("sounds", TellSounds);
    Inspection::openDialogs = [] { return DialogManager::Instance().Names(); };
    Device::SetSurroundings(SharedImageLibrary::DefaultImage.name);
    if (Graphics::IsLive()) StartReading();
    // Comes last, so that scenes, dialogs and hooks are in place before the first scene is asked
    // for.
    SceneManager::Load("InitialScene");
}

}  // namespace game
