/*
 * Decodes a level file and refuses it unless the rules of the game hold. ReadLevelFile unpacks the
 * bytes and passes the records to Validate, which checks moves and stars, then the board, the
 * goals and the spawn groups, and stops at the first fault. Parsers of single rules are called
 * here just to see whether they throw. LevelFileName stands apart and works out the name of a
 * packaged level.
 */
#include "game/levelfile/LevelFile.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <limits>

#include "game/levelfile/rules/BarrelWeights.h"
#include "game/levelfile/rules/GoalKind.h"
#include "game/levelfile/rules/GroupCondition.h"
#include "game/levelfile/rules/ItemProperties.h"
#include "game/levelfile/rules/PieceRules.h"
#include "game/levelfile/tiles/TiledToGroupId.h"

namespace game {
namespace {

/// Of moves, and of what a goal asks for: the game multiplies and adds to them.
constexpr int MostCounted = 9999;

// The text is put together before the call, even when the check holds, so its parts must be
// readable in both cases.
void Require(bool sound, const std::string& fault)
{
    if (!sound) throw LevelError(fault);
}

void ValidateBoard(const LevelMetaData& level)
{
    Require(level.Width >= 1 && level.Width <= MaxBoardSize,
            "board width " + std::to_string(level.Width) + " is not 1 to 9");
    // Multiplied in 64 bits, because a huge height would overflow an int. The cell count must be
    // proved before BoardHeight and the later checks index into the list: 9 columns by 12 rows
    // need 108 cells.
    Require(level.Height >= 1 && std::int64_t{level.Width} * level.Height == std::ssize(level.CellList),
            std::to_string(level.CellList.size()) + " cells do not make " + std::to_string(level.Width) +
                " columns by " + std::to_string(level.Height) + " rows");
    // Height may go beyond 9 because of the refill rows; only the part below the separator is
    // limited. A separator in the lowest row leaves a height of 0 and fails.
    int boardHeight = level.BoardHeight();
    Require(boardHeight >= 1 && boardHeight <= MaxBoardSize,
            "board height " + std::to_string(boardHeight) + " is not 1 to 9");
    for (const CellMetaData& cell : level.CellList) {
        // Built for the checks of its constructor and dropped at once.
        ItemProperties{cell.TiledObject.Properties};
        TiledEditorId cellItem{cell.CellItemId};
        Require(cell.CellItemId <= 0 || cellItem == TiledEditorId::IvyItem,
                "tile " + NameOf(cellItem) + " cannot lie on a cell");
    }
    ValidatePieces(level);
}

void ValidateGoals(const LevelMetaData& level)
{
    int slots = 0;
    bool canBeWon = false;
    bool soap = false, bubble = false;
    for (const GoalMetaData& goal : level.GoalList) {
        Require(!goal.Name.empty(), "a goal has no name");
        Require(goal.Count >= 0 && goal.Count <= MostCounted,
                "goal '" + goal.Name + "' has the count " + std::to_string(goal.Count));
        ItemType type = GoalKind::OfName(goal.Name).Type;
        // A name that the game does not know gives None: it takes up no slot and cannot make the
        // level winnable.
        slots += type != ItemType::None;
        canBeWon |= type != ItemType::None && goal.Count > 0;
        soap |= type == ItemType::Soap;
        bubble |= type == ItemType::Bubble;
    }
    // Soap blows bubbles: the board adds their goal by itself.
    slots += soap && !bubble;
    // Three other known goals and Soap without Bubble make 5 slots, so such a level is refused.
    Require(slots <= MaxGoals, std::to_string(slots) + " goals, at most 4 can be shown");
    Require(canBeWon, "a level needs a goal");
}

/// The board adds weights up, and draws below the sum.
void RequireWeights(std::int64_t sum, const std::string& owner)
{
    Require(sum <= std::numeric_limits<std::int32_t>::max(), owner + ": the weights are too big");
}

void ValidateGroup(const GroupMetaData& group)
{
    TiledToGroupId::AsGroupId(group.Name);
    std::int64_t sum = 0;
    for (const TiledObjectMetaData& item : group.Items) {
        // Must come before the maximum below, which would turn a weight of -3 into 1 and hide it.
        Require(item.Ratio >= 0, group.Name + ": the weight of tile " + NameOf(TiledEditorId{item.Id}) + " is below 0");
        // A weight of 0 counts as 1: weights 0, 0 and 5 add up to 7. The sum has 64 bits, so it
        // can pass the limit without overflowing.
        sum += std::max(item.Ratio, 1);
        ItemProperties{item.Properties};
    }
    RequireWeights(sum, group.Name);
    for (const MapFieldEntry& condition : group.Conditions)
        GroupCondition::Create(condition);
    sum = 0;
    for (const BarrelContent& content : ReadBarrelWeights(group.BarrelWeights))
        sum += content.Weight;
    RequireWeights(sum, group.Name + " barrels");
}

}  // namespace

void Validate(const LevelMetaData& level)
{
    try {
        Require(level.MoveCount >= 1, "a level needs at least one move");
        Require(level.MoveCount <= MostCounted, std::to_string(level.MoveCount) + " moves are too many");
        // The size is tested first, since the later parts index the list. Equal scores pass, such
        // as 100, 100, 200, but 0, 0, 0 does not.
        Require(
            level.Stars.size() == 3 && std::ranges::is_sorted(level.Stars) && level.Stars[0] >= 0 && level.Stars[2] > 0,
            "the star scores are not three ascending numbers");
        ValidateBoard(level);
        ValidateGoals(level);
        for (const GroupMetaData& group : level.GroupList)
            ValidateGroup(group);
    } catch (const std::invalid_argument& fault) {
        // The rule parsers report with invalid_argument, and callers expect LevelError. One thrown
        // by Require is a runtime_error and passes this handler untouched.
        throw LevelError(fault.what());
    }
}

LevelMetaData ReadLevelFile(std::string_view bytes)
{
    auto level = LevelDataMetaSerializer::ReadWithPrefix(bytes);
    if (!level) throw LevelError("the level file is empty");
    Validate(*level);
    return std::move(*level);
}

std::string LevelFileName(int levelNumber)
{
    std::string text = std::string(LevelSalt) + std::to_string(levelNumber);
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned length = 0;
    // Sets length to the real size of the digest, 16 bytes for MD5; the array has room for the
    // longest kind.
    if (!EVP_Digest(text.data(), text.size(), digest.data(), &length, EVP_md5(), nullptr))
        throw std::runtime_error("MD5 is not available");
    std::string name;
    for (unsigned i = 0; i < length; ++i) {
        // High half first: the byte 0x3F becomes "3f". The 16 bytes make 32 digits.
        name += "0123456789abcdef"[digest[i] >> 4];
        name += "0123456789abcdef"[digest[i] & 15];
    }
    return name + ".bin";
}

}  // namespace game
