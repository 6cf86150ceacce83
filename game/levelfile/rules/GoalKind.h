#pragma once

#include <string_view>

#include "game/levelfile/tiles/ItemType.h"

namespace game {

/// What a goal name of the level file asks for.
struct GoalKind {
    ItemType Type = ItemType::None;
    int Order = 100;  ///< display order of the goal slots, ascending

    /// Names match in any case. A name that the game does not know gives None.
    static GoalKind OfName(std::string_view name);
};

/// The panel above the board shows this many.
constexpr int MaxGoals = 4;

}  // namespace game
