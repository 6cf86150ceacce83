#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneManager.h"
#include "game/Prelude.h"

namespace game {

/// Starts the game from a developer's own scene.
class TestSceneController : public Component {
public:
    void FirstFrame() override { SceneManager::Load("InitialScene"); }
};

}  // namespace game
