/*
 * Builds a name table from ItemTypes.inc in which the position of a row equals the number of its
 * type, so that a name is found by plain indexing.
 */
#include "game/levelfile/tiles/ItemType.h"

#include <array>

namespace game {

namespace {

struct TypeRow {
    ItemType Type;
    std::string_view Name;
};

constexpr std::array<TypeRow, ItemTypeCount> Types = {{
#define ITEM_TYPE(name, number) {ItemType::name, #name},
#include "game/levelfile/tiles/ItemTypes.inc"
#undef ITEM_TYPE
}};

constexpr bool AreNumbersInARow()
{
    for (int number = 0; number < ItemTypeCount; ++number)
        if (Types[number].Type != ItemType{number}) return false;
    return true;
}
static_assert(AreNumbersInARow(), "ItemTypes.inc: the numbers count up from 0 without a gap, a new one comes last");

}  // namespace

std::string_view NameOf(ItemType type)
{
    // As an unsigned number a negative type becomes huge, so one comparison refuses both ends.
    auto index = static_cast<std::uint32_t>(type);
    return index < Types.size() ? Types[index].Name : std::string_view{};
}

}  // namespace game
