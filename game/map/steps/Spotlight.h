#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Lifts a part of the map above what darkens it, as long as it exists. Its buttons answer then, though the map
/// doesn't.
class Spotlight {
public:
    explicit Spotlight(Object& object);
    Spotlight(const Spotlight&) = delete;
    Spotlight& operator=(const Spotlight&) = delete;
    ~Spotlight();

private:
    Ref<SortingGroup> group;
    std::vector<std::pair<Ref<Object>, std::string>> tags;
};

}  // namespace game
