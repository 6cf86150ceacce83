#pragma once

#include <string_view>
#include <vector>

#include "game/levelfile/tiles/ItemType.h"

namespace game {

/// What a barrel may hold, with its weight among the others.
struct BarrelContent {
    ItemType Type = ItemType::None;
    int Weight = 0;
};

/// Reads texts such as "b:1,d:0,r:3" (bomb, disco ball, rocket). An empty text gives each of the three the same chance.
/// Throws LevelError when a weight is not a whole number from 0 up.
std::vector<BarrelContent> ReadBarrelWeights(std::string_view text);

}  // namespace game
