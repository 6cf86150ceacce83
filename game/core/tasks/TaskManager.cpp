/*
 * Finds or makes the object that tasks of a given lifetime run on. The reference is checked on
 * each call, so a new host is made whenever the old one is gone.
 */
#include "game/core/tasks/TaskManager.h"

#include "engine/scene/Object.h"

namespace game {

TaskManager& TaskManager::Host(LifeTime lifeTime)
{
    static Ref<TaskManager> ofScene, ofProgram;
    Ref<TaskManager>& host = lifeTime == LifeTime::App ? ofProgram : ofScene;
    if (!host) {
        Object& object = Object::Create(lifeTime == LifeTime::App ? "ZombieTaskManager" : "TaskManager");
        if (lifeTime == LifeTime::App) object.KeepAcrossScenes();
        host = object.Add<TaskManager>();
    }
    return *host;
}

}  // namespace game
