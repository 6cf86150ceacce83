#pragma once
#include <optional>
#include <string>

#include "engine/drawing/Camera.h"
#include "engine/scene/Object.h"
#include "game/core/Inspection.h"

namespace drive {

/// Every text that a player can see now, with the middle of its place on the screen.
game::Inspection::Json VisibleTexts();
/// The active objects, parents first; only those of a name when one is given.
game::Inspection::Json Objects(const std::optional<std::string>& name);

/// The active object of that name; one that can be touched comes first. Null if there is none.
engine::Object* FindActive(const std::string& name);
/// The front-most one that shows the place; the scene's own when it is out of sight. Null without any.
const engine::Camera* CameraAt(engine::Vec3 place);
/// Where to touch an object: the middle of its collider, or its place.
engine::Vec3 MiddleOf(const engine::Object& object);

}  // namespace drive
