#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

// The records of a level file, as the file has them. ExtensionData holds the fields that a newer editor wrote and this
// game does not know: they are written back unchanged.

struct MapFieldEntry {
    std::string key;
    std::string value;
    std::string ExtensionData = {};
};

/// A tile on the board, or in a spawn group.
struct TiledObjectMetaData {
    std::int32_t Id = 0;     ///< a TiledEditorId
    std::int32_t Ratio = 0;  ///< weight in its spawn group, 0 counts as 1
    std::vector<MapFieldEntry> Properties;
    std::string ExtensionData;
};

struct CellMetaData {
    TiledObjectMetaData TiledObject;
    std::int32_t BubbleCount = 0;  ///< above 0: the cell starts under a bubble
    std::int32_t CellItemId = 0;   ///< above 0: the tile of an item that lies on the cell itself, such as jelly
    std::string ExtensionData;
};

/// A spawn group: what the refill may drop, how often and where.
struct GroupMetaData {
    std::string Name;        ///< "group1" to "group11"
    std::int32_t Ratio = 0;  ///< weight among the groups of a refill cell, 0 to 100
    bool ConditionAndIsUsed = false;
    std::int32_t GeneratePerTurn = 0;  ///< most items a turn, 0 for no limit
    std::vector<TiledObjectMetaData> Items;
    std::vector<MapFieldEntry> Conditions;  ///< such as "countofduck" with the value "<3"
    std::int32_t DropInterval = 0;          ///< above 0: drops after that many explosions instead of by weight
    std::vector<std::int32_t> DropPosList;  ///< the columns that it feeds, empty for all
    std::int32_t UseForDrop = 0;            ///< 1: feeds the refill
    std::string BarrelWeights;              ///< what its barrels hold, such as "b:1,d:0,r:3"
    std::string ExtensionData;
};

struct GoalMetaData {
    std::string Name;  ///< see GoalKind
    std::int32_t Count = 0;
    std::string ExtensionData = {};
};

struct TutorialMetaData {
    std::int32_t Level = 0;
    std::vector<std::int32_t> Highlights;
    std::string Text;
    std::string ExtensionData;
};

struct LevelMetaData {
    std::string Name;
    std::int32_t Width = 0;   ///< columns
    std::int32_t Height = 0;  ///< rows of CellList: the board, the separator and the refill rows above it
    std::int32_t MoveCount = 0;
    std::vector<GoalMetaData> GoalList;
    std::vector<CellMetaData> CellList;  ///< row by row from the top, each from the left
    std::vector<GroupMetaData> GroupList;
    std::vector<std::int32_t> Stars;  ///< three ascending scores
    std::optional<TutorialMetaData> Tutorial;
    std::vector<std::int32_t> PotionColorData;  ///< MatchTypes, -1 for none
    std::string ExtensionData;

    /// Rows above the separator say what falls into each column first. The separator is the lowest row whose first tile
    /// is Seperator; without one every row belongs to the board.
    int BoardHeight() const;
    bool HasRefillRows() const { return BoardHeight() < Height; }
    /// x from the left, y from the bottom. Refill rows go on above the separator, at y = BoardHeight() + 1 and up.
    const CellMetaData& CellAt(int x, int y) const { return CellList[(Height - 1 - y) * Width + x]; }
};

}  // namespace game
