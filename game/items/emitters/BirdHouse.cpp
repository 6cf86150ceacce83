#include "game/items/Kinds.h"
#include "game/playscreen/collect/CollectStrategies.h"

namespace game {

/// Comes out of its house and stands in no cell.
const ItemKind kinds::Bird{.Type = ItemType::Bird, .GoalPicture = "goals/bird", .Flight = CollectStrategies::Bird};

}  // namespace game
