#pragma once
#include "engine/drawing/Camera.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// The first scene: sets up the device behind the splash picture and hands over to the start scene. The picture stays
/// until the first loading screen shows the same one.
class InitialSceneController : public SceneSingleton<InitialSceneController> {
public:
    static void BuildScene();
    /// The first loading screen has taken over.
    static void Leave();

    void Created() override;
    void FirstFrame() override;

private:
    Routine Boot();
    Routine ReadAhead();
    void Continue();

    /// Survives when the scene is loaded again.
    static inline PerStart<bool> isResolutionSet = false;
    Ref<Camera> currentCamera;
};

}  // namespace game
