/*
 * Walks up the first column from the bottom row, so the lowest separator sets the height.
 */
#include "game/levelfile/LevelMetaData.h"

#include "game/levelfile/tiles/TiledEditorId.h"

namespace game {

int LevelMetaData::BoardHeight() const
{
    for (int y = 0; y < Height; ++y)
        if (CellAt(0, y).TiledObject.Id == static_cast<int>(TiledEditorId::Seperator)) return y;
    return Height;
}

}  // namespace game
