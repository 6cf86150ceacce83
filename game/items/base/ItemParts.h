#pragma once
#include "game/items/base/SpriteBasedItem.h"

namespace game {

// What templates of items are put together from.

/// The part that falls, wobbles and is hidden as a whole, with the main picture in it.
Object& AddShape(SpriteBasedItem& item, std::string_view picture);
/// On the item below. The item must have its picture.
void AddShadow(SpriteBasedItem& item);

}  // namespace game
