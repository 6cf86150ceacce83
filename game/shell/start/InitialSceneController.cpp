/*
 * Sets up the first scene and goes on to StartScene. BuildScene removes what an earlier run left,
 * then makes the controller, its camera and the splash. Created sets up logging, the device and
 * touch, and FirstFrame starts two routines: Boot, which sets the resolution if that is still to
 * be done and then loads StartScene, and ReadAhead, which starts reading the map a frame later.
 * The controller is kept across scenes, so it outlasts that load and stays until Leave is called.
 */
#include "game/shell/start/InitialSceneController.h"

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include "game/core/developer/DebugManager.h"
#include "game/core/device/ScreenResolutionScaler.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/Settings.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/GameLinks.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/loading/Splash.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

void InitialSceneController::BuildScene()
{
    // When the game starts over, nothing of its last run may load another scene on top of this one.
    if (auto* scenes = MorvexSceneManager::InstanceOrNull()) scenes->GetObject().DestroyNow();
    // The loading screen is destroyed at once as well, before the new scene is built.
    if (auto* loading = LoadingScreenDisplayer::InstanceOrNull()) loading->GetObject().DestroyNow();
    Leave();

    Object& object = Object::Create("InitialScene");
    auto& controller = object.Add<InitialSceneController>();
    Object& view = Object::Create("Camera", &object);
    auto& camera = view.Add<Camera>();
    view.Add<CameraSizer>();
    // Boot switches this camera off and on, so it must be set before the first frame.
    controller.currentCamera = camera;
    Screen screen(object, Layer::Dialogs);
    Splash::Build(screen, camera);
}

void InitialSceneController::Leave()
{
    if (InitialSceneController* instance = InstanceOrNull()) instance->GetObject().Destroy();
}

void InitialSceneController::Created()
{
    GetObject().KeepAcrossScenes();
    // Any other value leaves `Enabled` as it is; nothing is switched off here.
    if (Settings::Get("Logging", "off") == "on") LogManager::Enabled = true;
    LogManager::EnableNativeLogs();
    LogManager::LogToConsole = true;
    // The overlay is kept across scenes, so one from an earlier run may still be there and must
    // not be doubled.
    if (Settings::Get("DebugOverlay", "off") == "on" && !DebugManager::InstanceOrNull()) {
        Object& overlay = Object::Create("DebugOverlay");
        overlay.KeepAcrossScenes();
        overlay.Add<DebugManager>().bShow = true;
    }
    LogManager::Debug(LogTags::InitialManager, "Initial Scene Started @:{0}", Clock::RealTime());
    LogManager::Debug(LogTags::InitialManager, "Current Game Version is: {0}", Constants::Version);
    Device::SetNeverSleeps(true);
    Device::SetFrameRate(60);
    Device::SetVerticalSync(true);
    Input::SetTouchEnabled(false);  // until the first loading screen goes
}

void InitialSceneController::FirstFrame()
{
    StartRoutine(Boot());
    StartRoutine(ReadAhead());
}

Routine InitialSceneController::ReadAhead()
{
    co_await NextFrame{};  // the splash comes first
    GameLinks::StartReadingMap();
}

Routine InitialSceneController::Boot()
{
    Vec2 screen = Device::ScreenSize();
    LogManager::Debug(LogTags::InitialManager, "Resolution of device: {0}x{1}", int(screen.y), int(screen.x));
    // The exchange marks the resolution as set and returns what the flag was before. If it was
    // already true, StartScene is loaded without a wait or another change.
    if (std::exchange<bool>(isResolutionSet, true)) {
        Continue();
        co_return;
    }
    co_await Seconds{0.1};
    // Off while the resolution changes. From here only the callback goes on: it turns the camera
    // back on and loads StartScene whatever the result says, so without that call the start would
    // stop at this point.
    currentCamera->GetObject().SetActive(false);
    ScreenResolutionScaler::SetResolution([self = Ref(this)](const std::string& result, float timeout) {
        LogManager::Debug(LogTags::InitialManager, "SetResolution Result:{0} Timeout:{1}", result, timeout);
        self->currentCamera->GetObject().SetActive(true);
        self->Continue();
    });
}

void InitialSceneController::Continue()
{
    SceneManager::Load("StartScene");
}

}  // namespace game
