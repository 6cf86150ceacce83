#pragma once
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

class LevelBuilder;

/// What a level needs to run by its rules: no panels, pictures or dialogs. The board stands below `parent`.
LevelBuilder& AddLevelRules(Object& parent);

/// Makes the level known to the rest of the game: its scene, its items, what a scene switch resets, and what scripts
/// can ask of it. Once, before the game starts.
void RegisterLevel();

}  // namespace game
