#pragma once
#include <algorithm>
#include <string>
#include <string_view>

#include "game/levelfile/rules/GoalKind.h"

namespace game {

/// Something that the player must collect, destroy or rescue.
class Goal {
public:
    Goal(std::string_view name, int count) : Goal(GoalKind::OfName(name), count) {}
    Goal(GoalKind kind, int count) : Type(kind.Type), Order(kind.Order), Count(count), TotalCount(count) {}

    ItemType Type;
    int Order;  ///< of the slots in the panel, ascending
    int Count;  ///< still needed
    int TotalCount;

    void Decrease(int amount) { Count = std::max(0, Count - amount); }
    std::string ToString() const;
};

}  // namespace game
