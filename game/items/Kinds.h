/*
 * Declares an ItemKind constant for each entry of Kinds.inc.
 */
#pragma once
#include "game/items/base/ItemKind.h"

namespace game::kinds {

#define KIND(name) extern const ItemKind name;
#include "game/items/Kinds.inc"
#undef KIND

}  // namespace game::kinds
