/*
 * Turns a level written as lines of text into a LevelMetaData, or throws a LevelError that says
 * what is wrong and where. Parser goes through the text line by line: the comment is cut off, a
 * keyword picks its handler, and a line starting with a digit or '.' becomes a row of the block
 * opened last. Rows wait in refill and board until Assemble, when the width and all groups are
 * known, and are then checked and joined. The cutting functions shorten the view they are given,
 * so the caller's view is always what remains to be read.
 */
#include "game/levelfile/LevelSource.h"

#include <algorithm>
#include <set>

#include "game/core/Numbers.h"
#include "game/core/TextParts.h"
#include "game/levelfile/LevelFile.h"
#include "game/levelfile/rules/GoalKind.h"
#include "game/levelfile/rules/GroupCondition.h"
#include "game/levelfile/tiles/MatchType.h"
#include "game/levelfile/tiles/TiledToGroupId.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace game {
namespace {

/// Cuts the text up to the separator off its front; the whole text when there is none.
std::string_view CutFront(std::string_view& text, char separator)
{
    auto end = text.find(separator);
    std::string_view front = text.substr(0, end);
    // The separator goes too: "a=b=c" cut at '=' leaves "b=c". Without a separator the view must
    // end up empty, or the loops that run until it is empty would not stop.
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    return front;
}

// Gives an empty word when nothing is left, which ParseGroup takes as the end of the line.
std::string_view CutWord(std::string_view& text)
{
    text = Trim(text);
    std::string_view word = text.substr(0, text.find_first_of(" \t\r"));
    text = Trim(text.substr(word.size()));
    return word;
}

std::string Quoted(std::string_view text)
{
    return "'" + std::string(text) + "'";
}

// The whole text has to be the number, so "moves 20 30" fails.
int Number(std::string_view text)
{
    if (auto value = ReadInt(text)) return *value;
    throw LevelError("a whole number expected: " + Quoted(text));
}

std::vector<std::int32_t> Numbers(std::string_view text, char separator)
{
    std::vector<std::int32_t> numbers;
    // Trimming on each turn allows several spaces between numbers. An empty piece, as in "0,,1",
    // reaches Number and throws, while a comma at the very end is accepted.
    while (!(text = Trim(text)).empty())
        numbers.push_back(Number(CutFront(text, separator)));
    return numbers;
}

std::vector<MapFieldEntry> ParseProperties(std::string_view text)
{
    static const std::set<std::string_view> Known = {"frame",     "capacity", "order",  "direction",
                                                     "matchtype", "wall",     "offset", "scale"};
    std::vector<MapFieldEntry> properties;
    while (!text.empty()) {
        std::string_view value = CutFront(text, ',');
        // Here value still holds all of "direction=2"; the cut takes the key off and leaves "2".
        // Without '=' the value is empty.
        std::string_view key = CutFront(value, '=');
        if (!Known.contains(key)) throw LevelError("unknown property " + Quoted(key));
        properties.push_back({std::string(key), std::string(value)});
    }
    return properties;
}

/// A tile with everything that may follow it. The marks that its place has no use for are refused.
CellMetaData ParseTile(std::string_view token, std::string_view allowedMarks)
{
    constexpr std::string_view Marks = "+^{*";
    CellMetaData cell;
    std::string_view rest = token;
    // Reads up to the next mark: of "3^68" first 3 and, once the mark is removed, 68.
    auto number = [&] {
        std::string_view digits = rest.substr(0, rest.find_first_of(Marks));
        rest.remove_prefix(digits.size());
        return Number(digits);
    };
    // A hole sets no Id and keeps the one a new CellMetaData has; marks may still follow it.
    if (rest.starts_with('.')) {
        rest.remove_prefix(1);
    } else {
        cell.TiledObject.Id = number();
    }
    while (!rest.empty()) {
        char mark = rest[0];
        // Stray text ends here as well: in "1+5" the 5 is taken for a mark and refused.
        if (allowedMarks.find(mark) == allowedMarks.npos) throw LevelError(Quoted(rest) + " has no meaning here");
        rest.remove_prefix(1);
        switch (mark) {
            case '+':
                cell.BubbleCount = 1;
                break;
            case '^':
                cell.CellItemId = number();
                break;
            case '*':
                cell.TiledObject.Ratio = number();
                break;
            default:
                // Only '{' gets here, as callers allow no marks beyond those in Marks. The test is
                // needed because CutFront would take the whole rest if the brace were missing.
                if (rest.find('}') == rest.npos) throw LevelError("no '}' in " + Quoted(token));
                cell.TiledObject.Properties = ParseProperties(CutFront(rest, '}'));
        }
    }
    return cell;
}

/// Whether the factory makes an item of the tile.
bool MakesItem(TiledEditorId tile)
{
    // Ivy only ever lies on a cell.
    return TiledToItemType::IsKnown(tile) && tile != TiledEditorId::IvyItem &&
           TiledToItemType::AsItemType(tile) != ItemType::None;
}

// Good for one text only: line, seen and groups are not reset and Parse moves the level out, so
// ParseLevelSource makes a new Parser for each call.
class Parser {
public:
    LevelMetaData Parse(std::string_view text, std::string_view fileName)
    {
        try {
            while (!text.empty()) {
                ++line;
                std::string_view statement = CutFront(text, '\n');
                statement = Trim(CutFront(statement, '#'));
                if (!statement.empty()) ParseStatement(statement);
            }
            // From here on a fault has no line, unless AddRows sets the one of the row it checks.
            line = 0;
            Assemble();
            // The result is dropped; the call is made for the errors it throws.
            ReadLevelFile(LevelDataMetaSerializer::WriteWithPrefix(level));  // as the game will
        } catch (const std::exception& fault) {
            std::string place = line > 0 ? ":" + std::to_string(line) : "";
            throw LevelError(std::string(fileName) + place + ": " + fault.what());
        }
        // A member is not moved on return by itself; without the move the level would be copied.
        return std::move(level);
    }

private:
    // Keeps its line number because width and tiles are checked only after the last line was read.
    struct Row {
        int Line;
        std::vector<CellMetaData> Cells;
    };

    void ParseStatement(std::string_view statement)
    {
        // Rows leave before the open block is closed below, so a block can have many of them.
        if (statement[0] == '.' || (statement[0] >= '0' && statement[0] <= '9')) return ParseRow(statement);
        using Handler = void (Parser::*)(std::string_view arguments);
        static constexpr std::pair<std::string_view, Handler> Handlers[] = {
            {"name", &Parser::ParseName},      {"moves", &Parser::ParseMoves},     {"goal", &Parser::ParseGoal},
            {"stars", &Parser::ParseStars},    {"potions", &Parser::ParsePotions}, {"group", &Parser::ParseGroup},
            {"when", &Parser::ParseCondition}, {"refill", &Parser::StartRefill},   {"board", &Parser::StartBoard},
        };
        std::string_view keyword = CutWord(statement);
        auto handler = std::ranges::find(Handlers, keyword, &std::pair<std::string_view, Handler>::first);
        if (handler == std::end(Handlers)) throw LevelError("unknown statement " + Quoted(keyword));
        // These three add to lists; the others may come once. The insert runs first, so every
        // keyword is recorded for Assemble.
        bool repeats = keyword == "goal" || keyword == "group" || keyword == "when";
        if (!seen.insert(keyword).second && !repeats) throw LevelError("a second " + Quoted(keyword));
        // Any keyword ends the open block. This must come before the handler, since StartRefill
        // and StartBoard set rows again.
        rows = nullptr;
        (this->*handler->second)(statement);
    }

    void ParseName(std::string_view arguments) { level.Name = arguments; }

    void ParseMoves(std::string_view arguments) { level.MoveCount = Number(arguments); }

    void ParseGoal(std::string_view arguments)
    {
        std::string_view name = CutWord(arguments);
        // OfName ignores case, but the level keeps the name as it was typed.
        if (GoalKind::OfName(name).Type == ItemType::None) throw LevelError("unknown goal " + Quoted(name));
        level.GoalList.push_back({std::string(name), Number(arguments)});
    }

    void ParseStars(std::string_view arguments) { level.Stars = Numbers(arguments, ' '); }

    void ParsePotions(std::string_view arguments)
    {
        level.PotionColorData = Numbers(arguments, ' ');
        for (int color : level.PotionColorData)
            if (AsMatchType(color) == MatchType::None)
                throw LevelError("no colour has the number " + std::to_string(color));
    }

    void ParseGroup(std::string_view arguments)
    {
        GroupMetaData group{.Name = "group" + std::string(CutWord(arguments)), .Ratio = 100, .UseForDrop = 1};
        GroupId id = TiledToGroupId::AsGroupId(group.Name);
        if (id == GroupId::None) throw LevelError("groups are numbered 1 to 11");
        if (!groups.insert(id).second) throw LevelError("a second " + Quoted(group.Name));
        while (true) {
            std::string_view value = CutWord(arguments);
            // Only a ':' standing alone ends the options, so the colons in "barrel=b:1,r:3" do
            // not.
            if (value == ":") break;
            if (value.empty()) throw LevelError("no ' : ' before the items of the group");
            ParseGroupOption(group, CutFront(value, '='), value);
        }
        while (!arguments.empty()) {
            std::string_view token = CutWord(arguments);
            // Only the TiledObject is kept, so '+' and '^', which set other fields of the cell,
            // are refused. "1*30" gives Id 1 and Ratio 30.
            TiledObjectMetaData item = ParseTile(token, "{*").TiledObject;
            if (!MakesItem(TiledEditorId{item.Id})) throw LevelError("a group cannot give " + Quoted(token));
            group.Items.push_back(std::move(item));
        }
        if (group.Items.empty()) throw LevelError("a group needs items");
        level.GroupList.push_back(std::move(group));
    }

    void ParseGroupOption(GroupMetaData& group, std::string_view key, std::string_view value)
    {
        if (key == "ratio") {
            group.Ratio = Number(value);
        } else if (key == "turn") {
            group.GeneratePerTurn = Number(value);
        } else if (key == "interval") {
            group.DropInterval = Number(value);
        } else if (key == "drop") {
            group.UseForDrop = Number(value);
        } else if (key == "columns") {
            group.DropPosList = Numbers(value, ',');
        } else if (key == "barrel") {
            group.BarrelWeights = value;
        } else {
            throw LevelError("unknown group option " + Quoted(key));
        }
    }

    void ParseCondition(std::string_view arguments)
    {
        if (level.GroupList.empty()) throw LevelError("a condition needs a group above it");
        std::string name(CutWord(arguments));
        MapFieldEntry condition{name, std::string(arguments)};
        // Create is called only as a check; the level stores the texts. "countofduck < 3" becomes
        // "countofduck" and "< 3".
        if (!GroupCondition::Create(condition)) throw LevelError("unknown condition " + Quoted(name));
        level.GroupList.back().Conditions.push_back(std::move(condition));
    }

    // The two blocks may come in either order, since Assemble puts the refill rows first.
    void StartRefill(std::string_view) { rows = &refill; }
    void StartBoard(std::string_view) { rows = &board; }

    void ParseRow(std::string_view tokens)
    {
        if (!rows) throw LevelError("a row belongs below 'board' or 'refill'");
        Row row{line, {}};
        while (!tokens.empty())
            row.Cells.push_back(ParseTile(CutWord(tokens), rows == &board ? "+^{" : "{"));
        rows->push_back(std::move(row));
    }

    /// Checks what could not be checked before the last line was read, and puts the rows together.
    void Assemble()
    {
        for (std::string_view keyword : {"name", "moves", "stars", "board"})
            if (!seen.contains(keyword)) throw LevelError("no " + Quoted(keyword));
        // A 'board' without rows passes the loop above. Stopping here keeps board[0] valid, and as
        // a row has at least one cell, Width is never 0 in the division below.
        if (board.empty()) throw LevelError("the board has no rows");
        level.Width = static_cast<int>(board[0].Cells.size());
        AddRows(refill);
        if (!refill.empty()) {
            CellMetaData separator;
            separator.TiledObject.Id = static_cast<int>(TiledEditorId::Seperator);
            level.CellList.insert(level.CellList.end(), level.Width, separator);
        }
        AddRows(board);
        // Refill and separator rows count too: one refill row and two board rows, four cells wide,
        // make 16 cells and a Height of 4.
        level.Height = static_cast<int>(level.CellList.size()) / level.Width;
        for (const GroupMetaData& group : level.GroupList)
            for (int column : group.DropPosList)
                if (column < 0 || column >= level.Width)
                    throw LevelError(group.Name + " drops into column " + std::to_string(column) +
                                     ", which the board lacks");
    }

    void AddRows(const std::vector<Row>& added)
    {
        for (const Row& row : added) {
            // Lets Parse name the line of a bad row although reading is over.
            line = row.Line;
            if (std::ssize(row.Cells) != level.Width)
                throw LevelError(std::to_string(row.Cells.size()) + " cells in a board of " +
                                 std::to_string(level.Width) + " columns");
            for (const CellMetaData& cell : row.Cells)
                CheckTile(cell);
            level.CellList.insert(level.CellList.end(), row.Cells.begin(), row.Cells.end());
        }
        line = 0;
    }

    // Runs after the last line, so a group may be declared below the rows that use it.
    void CheckTile(const CellMetaData& cell) const
    {
        TiledEditorId tile{cell.TiledObject.Id};
        if (tile == TiledEditorId::None || tile == TiledEditorId::Empty) return;
        GroupId group = TiledToGroupId::AsGroupId(tile);
        if (group != GroupId::None && !groups.contains(group))
            throw LevelError("the level has no group for tile " + NameOf(tile));
        if (group == GroupId::None && !MakesItem(tile)) throw LevelError("tile " + NameOf(tile) + " makes no item");
    }

    LevelMetaData level;
    int line = 0;  ///< of the statement being read, 0 when the fault is no single line's
    // Views into the text given to Parse, which must stay alive until it returns.
    std::set<std::string_view> seen;
    std::set<GroupId> groups;
    std::vector<Row> refill, board;
    std::vector<Row>* rows = nullptr;  ///< where the next row goes
};

}  // namespace

LevelMetaData ParseLevelSource(std::string_view text, std::string_view fileName)
{
    return Parser().Parse(text, fileName);
}

}  // namespace game
