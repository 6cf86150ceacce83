#pragma once
#include "engine/drawing/DrawList.h"

namespace engine {

/// Turns what the running cameras see into a list of triangles. Needs no screen.
void BuildFrame(DrawList& list);

}  // namespace engine
