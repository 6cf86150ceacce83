/*
 * Checks a whole level for pieces that cannot stand where the file puts them, and throws at the
 * first one found. Validate walks the board cell by cell, then the refill rows above it, then the
 * items of the spawn groups. The board pass gathers state as it goes: cells claimed by large
 * pieces and cells of walls already visited. A Pieces object therefore serves one Validate call.
 */
#include "game/levelfile/rules/PieceRules.h"

#include <set>
#include <stdexcept>

#include "game/levelfile/rules/ItemProperties.h"
#include "game/levelfile/tiles/Footprint.h"
#include "game/levelfile/tiles/TiledToGroupId.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace game {
namespace {

class Pieces {
public:
    explicit Pieces(const LevelMetaData& level) : level(level) {}

    void Validate()
    {
        for (int x = 0; x < level.Width; ++x)
            for (int y = 0; y < level.BoardHeight(); ++y) {
                ItemProperties properties(At(x, y).Properties);
                ValidatePiece(x, y, TiledToItemType::MadeBy(TiledEditorId(At(x, y).Id)), properties);
                // Only the first cell met of each wall has its Capacity checked, column by column
                // from the left and by rising row. FollowWall marks the touching cells, so they
                // are not asked for a Capacity of their own.
                if (properties.WallGroup && seenWalls.insert({x, y}).second) {
                    Require(properties.Capacity >= 1, x, y, "a wall that collects nothing");
                    FollowWall(x, y, *properties.WallGroup);
                }
            }
        for (int x = 0; x < level.Width; ++x)
            for (int y = level.BoardHeight() + 1; y < level.Height; ++y)
                ValidateDrop(At(x, y), "a refill row");
        for (const GroupMetaData& group : level.GroupList)
            for (const TiledObjectMetaData& item : group.Items)
                ValidateDrop(item, group.Name);
    }

private:
    using Place = std::pair<int, int>;

    const TiledObjectMetaData& At(int x, int y) const { return level.CellAt(x, y).TiledObject; }

    static void Require(bool met, int x, int y, const std::string& fault)
    {
        if (!met) throw std::invalid_argument(fault + " in column " + std::to_string(x) + ", row " + std::to_string(y));
    }

    void ValidatePiece(int x, int y, ItemType type, const ItemProperties& properties)
    {
        if (type == ItemType::Blaster) {
            Direction way = properties.Direction;
            Require(way == Direction::Up || way == Direction::Down || way == Direction::Left || way == Direction::Right,
                    x, y, "a blaster without direction");
            Require(properties.Capacity >= 1, x, y, "a blaster that collects nothing");
        }
        const auto others = OtherCellsOf(type, properties.Direction);
        Require(others.empty() || (!properties.HasFrame && !properties.WallGroup), x, y,
                "the " + std::string(NameOf(type)) + " is too large for what holds it");
        for (CellOffset other : others) {
            // The offsets are never negative, so only the upper limits need a check. A GiantDuck
            // at (2, 3) also needs (2, 4), (3, 4) and (3, 3); on a board of width 3 column 3
            // fails.
            int otherX = x + other.X, otherY = y + other.Y;
            bool isOnBoard = otherX < level.Width && otherY < level.BoardHeight();
            // The order matters: IsFree reads the cell, so the board limits come first. The insert
            // fails when another large piece has already claimed the cell.
            Require(isOnBoard && IsFree(otherX, otherY) && covered.insert({otherX, otherY}).second, x, y,
                    "no room for the " + std::string(NameOf(type)));
        }
    }

    /// What comes from above comes alone, into one cell.
    static void ValidateDrop(const TiledObjectMetaData& tile, const std::string& from)
    {
        ItemType type = TiledToItemType::MadeBy(TiledEditorId(tile.Id));
        // Without a direction OtherCellsOf still gives a Blaster a second cell, so this refuses
        // blasters too.
        if (!OtherCellsOf(type).empty() || type == ItemType::Billboard || type == ItemType::Stone)
            throw std::invalid_argument(from + " cannot give a " + std::string(NameOf(type)));
    }

    /// Exists, and the file puts nothing there.
    bool IsFree(int x, int y) const
    {
        auto tile = TiledEditorId(At(x, y).Id);
        // A cell whose tile is None does not count as free, nor does one that a spawn group fills.
        return tile != TiledEditorId::None && TiledToGroupId::AsGroupId(tile) == GroupId::None &&
               TiledToItemType::MadeBy(tile) == ItemType::None && !ItemProperties(At(x, y).Properties).WallGroup;
    }

    /// Its touching tiles count with the first.
    void FollowWall(int x, int y, const std::string& group)
    {
        // Diagonal cells do not touch. Marking a cell before following it keeps the recursion from
        // running back. The same group name in a separate place counts as another wall, with a
        // Capacity check of its own.
        for (auto [otherX, otherY] : {Place{x - 1, y}, Place{x + 1, y}, Place{x, y + 1}, Place{x, y - 1}}) {
            if (otherX < 0 || otherY < 0 || otherX >= level.Width || otherY >= level.BoardHeight()) continue;
            if (ItemProperties(At(otherX, otherY).Properties).WallGroup == group &&
                seenWalls.insert({otherX, otherY}).second)
                FollowWall(otherX, otherY, group);
        }
    }

    const LevelMetaData& level;
    std::set<Place> covered, seenWalls;
};

}  // namespace

void ValidatePieces(const LevelMetaData& level)
{
    Pieces(level).Validate();
}

}  // namespace game
