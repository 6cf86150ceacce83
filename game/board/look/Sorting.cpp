/*
 * Looks up a layer and order for each named sorting.
 */
#include "game/board/look/Sorting.h"

namespace game {

Sorting DefinedSortingsExtensions::GetSorting(DefinedSorting defined)
{
    // Indexed by DefinedSorting, so the rows must keep the order of the enum: Borders is 3 and
    // gets order 5.
    static constexpr Sorting Table[] = {
        {Layer::Mechanics, 1650}, {Layer::Mechanics, 2650}, {Layer::UI, 40}, {Layer::Mechanics, 5},
        {Layer::Mechanics, 1500}, {Layer::Mechanics, 0},    {Layer::UI, 50},
    };
    return Table[int(defined)];
}

}  // namespace game
