/*
 * Works out, for the beginning of a level, what stands over each cell of the board. The
 * constructor first marks the cells of pieces that don't fall or never leave, then walks down the
 * columns and carries the strongest obstacle met so far. The questions asked later only look up
 * that result.
 */
#include "tools/levels/compose/Gravity.h"

#include <algorithm>

#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/rules/ItemProperties.h"
#include "game/levelfile/tiles/Footprint.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "tools/levels/compose/Calendar.h"

namespace compose {

Gravity::Gravity(const game::LevelMetaData& level)
    : height(level.BoardHeight()), cells(std::size_t(level.Width * height), Above::Hole)
{
    std::vector<bool> stands(cells.size()), staysForGood(cells.size());
    for (int x = 0; x < level.Width; ++x)
        for (int y = 0; y < height; ++y) {
            const game::TiledObjectMetaData& tile = level.CellAt(x, y).TiledObject;
            const game::ItemProperties properties(tile.Properties);
            const game::ItemType type = game::TiledToItemType::MadeBy(game::TiledEditorId(tile.Id));
            const game::ItemKind* kind = game::ItemResourcesManager::GetKind(type);
            // A type without a registered kind counts as falling, hence the kinds have to be there
            // first.
            const bool falls = !kind || kind->Traits.Falls;
            auto mark = [&](int right, int up) {
                const auto i = std::size_t((x + right) * height + y + up);
                // A frame or a wall holds even a piece that would fall.
                stands[i] = stands[i] || !falls || properties.HasFrame || properties.WallGroup;
                const Piece* piece = FindPiece(type);
                staysForGood[i] = staysForGood[i] || (piece && piece->StaysForGood());
            };
            mark(0, 0);
            for (game::CellOffset other : game::OtherCellsOf(type, properties.Direction))
                mark(other.X, other.Y);
        }
    for (int x = 0; x < level.Width; ++x) {
        Above above = Above::Free;
        for (int y = height - 1; y >= 0; --y) {
            // A hole keeps its own state and passes on what is above it unchanged.
            if (level.CellAt(x, y).TiledObject.Id == 0) continue;
            const auto i = std::size_t(x * height + y);
            // Stored before the cell's own piece counts: the topmost piece that stands is itself
            // Free, and those below it are Closed. Sealed never goes back to Closed.
            cells[i] = above;
            if (staysForGood[i])
                above = Above::Sealed;
            else if (stands[i] && above == Above::Free)
                above = Above::Closed;
        }
    }
}

int Gravity::CountRefilled() const
{
    return int(std::ranges::count(cells, Above::Free));
}

}  // namespace compose
