#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/levelfile/LevelMetaData.h"
#include "game/levelfile/tiles/ItemType.h"

namespace game {

/// Lets a spawn group drop only while the number of some items on the board compares as asked, such as fewer than three
/// ducks.
struct GroupCondition {
    ItemType Counted = ItemType::None;
    std::string Operand;  ///< "<=", ">=", "!=", "=", ">" or "<"
    int Target = 0;

    /// Whether it holds with that many counted items on the board.
    bool IsMet(int count) const;

    /// Nothing for a name that the game does not know: the group then works without the condition. Throws LevelError
    /// when the value holds no comparison.
    static std::optional<GroupCondition> Create(const MapFieldEntry& entry);
    /// What a level calls the condition that counts such items. Empty when there is none.
    static std::string_view NameOf(ItemType counted);
};

}  // namespace game
