/*
 * Answers what a tile makes, its name, colour and layers from one table generated from Tiles.inc.
 * The lookups by tile go through Find, a binary search, and each caller has its own answer for a
 * tile without a row.
 */
#include "game/levelfile/tiles/TiledToItemType.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <string_view>

namespace game {
namespace {

/// Marks a tile that has a meaning in the level file but never makes an item.
constexpr ItemType NoItem{-1};

struct TileRow {
    TiledEditorId Tile;
    std::string_view Name;
    ItemType Makes;
    // What tells the tiles of one kind apart.
    MatchType Color = MatchType::None;
    int Layers = 0;
};

constexpr TileRow Tiles[] = {
#define TILE(name, number, ...) {TiledEditorId::name, #name, __VA_ARGS__},
#include "game/levelfile/tiles/Tiles.inc"
#undef TILE
};
// Find searches by halves and would miss rows if the order were broken, so the order is checked at
// compile time.
static_assert(std::ranges::adjacent_find(Tiles, std::ranges::greater_equal{}, &TileRow::Tile) == std::end(Tiles),
              "Tiles.inc: ascending by number, each number once");

const TileRow* Find(TiledEditorId tile)
{
    auto row = std::ranges::lower_bound(Tiles, tile, {}, &TileRow::Tile);
    // lower_bound gives the first row that is not below the tile. In a gap between numbers that is
    // a different tile, hence the comparison.
    return row != std::end(Tiles) && row->Tile == tile ? row : nullptr;
}

}  // namespace

std::string NameOf(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row ? std::string(row->Name) : std::to_string(static_cast<int>(tile));
}

ItemType TiledToItemType::AsItemType(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    // A row that makes None returns here without a report. Only a missing row or NoItem goes on to
    // Report, which may be unset.
    if (row && row->Makes != NoItem) return row->Makes;
    if (Report) Report("Don't know how to convert: " + NameOf(tile));
    return ItemType::None;
}

ItemType TiledToItemType::MadeBy(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row && row->Makes != NoItem ? row->Makes : ItemType::None;
}

MatchType TiledToItemType::AsMatchType(ItemType type)
{
    // Cube kinds and colours run in the same order: SolidColor1 gives 0, Yellow, and the kind two
    // numbers higher gives 2, Blue.
    return IsCube(type) ? MatchType{static_cast<int>(type) - static_cast<int>(ItemType::SolidColor1)} : MatchType::None;
}

MatchType TiledToItemType::ColorOf(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row ? row->Color : MatchType::None;
}

int TiledToItemType::LayersOf(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row ? row->Layers : 0;
}

bool TiledToItemType::IsKnown(TiledEditorId tile)
{
    return Find(tile) != nullptr;
}

}  // namespace game
