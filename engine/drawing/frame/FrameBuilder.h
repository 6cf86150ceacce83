#pragma once
#include "engine/drawing/frame/DrawList.h"

namespace engine {

/// Turns what the running cameras see into a list of triangles. Needs no screen.
void BuildFrame(DrawList& list);
/// The same for one camera, running or not.
void BuildShot(DrawList& list, const Camera& camera);

}  // namespace engine
