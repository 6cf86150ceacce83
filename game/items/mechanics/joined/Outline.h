#pragma once
#include <array>
#include <functional>
#include <string_view>

#include "engine/drawing/SpriteRenderer.h"
#include "game/board/look/Sorting.h"
#include "game/levelfile/tiles/Direction.h"

namespace game {

/// The four corners of a tile, each drawn as the tiles around it ask for: touching tiles look like one thing.
class Outline {
public:
    /// For a template: below the part that holds the tile's pictures.
    void AddTo(Object& shape);
    /// From the pictures `NAME_SHAPE_up` and `NAME_SHAPE_down`, the right ones mirrored. `isTogether` says where the
    /// thing goes on.
    void Show(std::string_view name, const std::function<bool(Direction)>& isTogether);
    void ChangeSorting(Sorting sorting);

private:
    std::array<Ref<SpriteRenderer>, 4> corners;  // clockwise from the top left
};

}  // namespace game
