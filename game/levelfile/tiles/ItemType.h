#pragma once

#include <cstdint>
#include <string_view>

namespace game {

/// What a piece is. ItemTypes.inc lists them.
enum class ItemType : std::int32_t {
#define ITEM_TYPE(name, number) name = number,
#include "game/levelfile/tiles/ItemTypes.inc"
#undef ITEM_TYPE
};

/// Arrays indexed by ItemType have this many entries.
constexpr int ItemTypeCount = 0
#define ITEM_TYPE(name, number) +1
#include "game/levelfile/tiles/ItemTypes.inc"
#undef ITEM_TYPE
    ;

/// The enumerator's name, "" for a number without one.
std::string_view NameOf(ItemType type);

constexpr bool IsCube(ItemType type)
{
    return type >= ItemType::SolidColor1 && type <= ItemType::SolidColor6;
}

}  // namespace game
