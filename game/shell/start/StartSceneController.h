#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Brings up every service in its order, then sends the player to the map, or a new one to the first level.
class StartSceneController : public Component {
public:
    static void BuildScene();

    void Created() override;
    void Paused(bool paused) override;

private:
    void LoadNext();
    Routine GameStarterRoutine();

    bool isProgressElsewhere = false;
};

}  // namespace game
