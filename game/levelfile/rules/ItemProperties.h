#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/levelfile/LevelMetaData.h"
#include "game/levelfile/tiles/Direction.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

/// What a level file says about one tile besides its kind. Items read what concerns them when they are created.
struct ItemProperties {
    ItemProperties() = default;
    /// Keys match in any case, a later entry wins, unknown keys are ignored.
    /// Throws std::invalid_argument when a whole-number property is not a whole number.
    explicit ItemProperties(const std::vector<MapFieldEntry>& entries);

    struct Point {
        float X = 0, Y = 0;
    };

    bool HasFrame = false;  ///< the item starts in a cage
    int Capacity = 0;
    int Order = 0;
    game::Direction Direction = game::Direction::None;
    /// Yellow for a tile without any property, None when it has others but no colour.
    game::MatchType MatchType = game::MatchType::Yellow;
    std::optional<std::string> WallGroup;  ///< the wall that covers the item
    Point Offset;
    float Scale = 1;
};

}  // namespace game
