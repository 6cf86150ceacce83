/*
 * Maps group tiles and group names to GroupId by shifting their numbers.
 */
#include "game/levelfile/tiles/TiledToGroupId.h"

#include <stdexcept>
#include <string>

#include "game/core/Numbers.h"

namespace game {

GroupId TiledToGroupId::AsGroupId(TiledEditorId tile)
{
    constexpr int FirstTile = static_cast<int>(TiledEditorId::Group1),
                  LastTile = static_cast<int>(TiledEditorId::Group10);
    int id = static_cast<int>(tile);
    // Relies on the group tiles being numbered in a row: the third has distance 2 from the first,
    // and 2 + 2 gives 4, Group3.
    return id >= FirstTile && id <= LastTile ? GroupId{id - FirstTile + static_cast<int>(GroupId::Group1)}
                                             : GroupId::None;
}

GroupId TiledToGroupId::AsGroupId(std::string_view name)
{
    constexpr std::size_t PrefixLength = std::string_view("group").size();
    auto number = name.size() > PrefixLength ? ReadInt(name.substr(PrefixLength)) : std::nullopt;
    if (!number) throw std::invalid_argument("group name without a number: '" + std::string(name) + "'");
    // GroupId keeps 1 for All, hence the shift: "group1" gives 2, "group11" gives 12.
    return *number >= 1 && *number <= 11 ? GroupId{*number + 1} : GroupId::None;
}

}  // namespace game
