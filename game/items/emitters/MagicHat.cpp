#include "game/items/Kinds.h"
#include "game/playscreen/collect/CollectStrategies.h"

namespace game {

/// Comes out of a hat and stands in no cell.
const ItemKind kinds::Carrot{
    .Type = ItemType::Carrot, .GoalPicture = "goals/carrot", .Flight = CollectStrategies::Carrot};

}  // namespace game
