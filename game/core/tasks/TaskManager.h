#pragma once
#include "engine/scene/Component.h"
#include "game/core/tasks/Task.h"

namespace game {

/// What tasks run on: one for the scene, one for the whole program, each made when first needed.
class TaskManager : public Component {
public:
    static TaskManager& Host(LifeTime lifeTime);
};

}  // namespace game
