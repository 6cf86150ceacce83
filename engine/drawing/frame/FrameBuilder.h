#pragma once
#include "engine/drawing/frame/DrawList.h"

namespace engine {

/// Turns what the running cameras see into a list of triangles. Needs no screen. If pictures were missing in the last
/// frame, nothing of it is used again.
void BuildFrame(DrawList& list, bool lastWasWhole = true);
/// The same for one camera, running or not.
void BuildShot(DrawList& list, const Camera& camera);

}  // namespace engine
