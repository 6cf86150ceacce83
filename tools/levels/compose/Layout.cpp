/*
 * Makes a draft out of a motif whose roles have been cast. The work is one run through Make, whose
 * steps build on each other: the colours come before any token, the outline gives the board its
 * size and the motif its lowest row, and the pieces must stand before cells are opened and goals
 * counted. Rows drawn above the board go into the refill instead. Hardness sets the size, the
 * colours and the strength of pieces, and the choices left open are drawn from the caller's
 * chance.
 */
#include "tools/levels/compose/Layout.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/LevelFile.h"
#include "game/levelfile/rules/GroupCondition.h"
#include "game/levelfile/tiles/Direction.h"
#include "game/levelfile/tiles/Footprint.h"
#include "tools/levels/compose/Text.h"

namespace compose {

namespace {

using game::ItemType;
using game::MaxBoardSize;

// Rest fills the cells drawn as '=', those that a larger piece beside them takes up.
constexpr std::string_view Cube = "21", Hole = ".", Rest = "9";
/// Only one that comes from a group has something in it.
constexpr std::string_view BarrelOfGroup = "23";
// In the order of the colours counted from 0, as ColorIn returns them.
constexpr const char* CubeGoals[] = {"yellowcubegoal", "redcubegoal",    "bluecubegoal",
                                     "greencubegoal",  "purplecubegoal", "orangecubegoal"};
/// Between two levels in which more falls in later.
constexpr int ActsApart = 5;
// Colours count from 0 here, so this is the sixth one. Below level 101 it isn't among those drawn.
constexpr int Orange = 5, FirstOrangeLevel = 101;

/// A cell's token while it is put together.
struct Token {
    std::string Tile = std::string(Cube);
    std::string Bubble, Ivy, Properties;

    void Add(const std::string& property) { Properties += (Properties.empty() ? "" : ",") + property; }
    // The tile has to come first: CountOf cuts a token at the first '+', '^' or '{' and compares
    // what is left with a piece's tiles.
    std::string Text() const { return Tile + Bubble + Ivy + (Properties.empty() ? "" : "{" + Properties + "}"); }
};

class Maker {
public:
    // Keeps references to the cast, its motif and the chance, so they have to outlive the maker,
    // and a motif must have been chosen.
    Maker(const Cast& cast, int number, Hardness hardness, Chance& chance)
        : cast(cast), motif(*cast.Played), number(number), hardness(hardness), chance(chance)
    {
    }

    // May run only once for a maker, because it moves the finished draft out at the end.
    Draft Make()
    {
        level.Idea = cast.Idea();
        level.Name = cast.Name();
        level.HasPotions = std::ranges::find(cast.Players, ItemType::Potion, &Piece::Type) != cast.Players.end();
        ChooseColors();
        std::vector<Motif::Row> picture = FittingPicture();
        // Turned before the rows above are cut off, so that what waits stays over the same columns
        // of the picture. A mirrored motif shows both sides anyway.
        if (!motif.HasMirror && chance.OneIn(2)) picture = motif.Turned(picture);
        std::vector<Motif::Row> above = CutOffAbove(picture);
        // Only for a motif that has nothing waiting of its own, and only in levels 5, 10, 15 and
        // so on.
        if (above.empty() && number % ActsApart == 0) above = SecondAct(int(picture[0].size()));
        // Width() and Height() read the board, so nothing that asks for them may come before this.
        DrawOutline(picture);
        // A picture 4 wide on a board 8 wide begins at column 2; a mirrored one begins at the left
        // edge and its twin ends at the right one.
        const int left = motif.HasMirror ? 0 : (Width() - int(picture[0].size())) / 2;
        PutAt(picture, left, bottom);
        LetWait(above, left);
        if (motif.HasMirror) {
            const int right = Width() - int(picture[0].size());
            PutAt(motif.Turned(picture), right, bottom);
            LetWait(motif.Turned(above), right);
        }
        // Comes after both halves are placed, since it looks for the pieces that stand there.
        OpenBelowWhatStays();
        AddGoals();
        AddDrop();
        if (std::ranges::find(cast.Players, ItemType::Barrel, &Piece::Type) != cast.Players.end())
            level.Groups.push_back(Text("group  3 drop=0 : ", FindPiece(ItemType::Barrel)->Tiles[0], "*1"));
        // Sorted only in the draft. The maker's own list keeps its order, because the roles refer
        // to colours by their place in it.
        std::ranges::sort(level.Colors);
        return std::move(level);
    }

private:
    int Width() const { return int(level.Board[0].size()); }
    int Height() const { return int(level.Board.size()); }

    /// A mixed crate asks for these colours, yellow first: without them its bottles stay.
    int CountMixedBottles() const
    {
        auto soda = std::ranges::find(cast.Players, ItemType::Soda, &Piece::Type);
        // The piece has two worths, the second for any strength above 0. Without such a crate no
        // colour is required.
        return soda == cast.Players.end() ? 0 : (*soda)->Worth[std::size_t(hardness.Strength() > 0)];
    }

    /// The first ones belong to the coloured roles; not every piece comes in orange.
    void ChooseColors()
    {
        colors.resize(number >= FirstOrangeLevel ? 6 : 5);
        std::iota(colors.begin(), colors.end(), 0);
        // Shuffles in place from the end: each place swaps with one at or before it.
        for (std::size_t i = colors.size() - 1; i > 0; --i)
            std::swap(colors[i], colors[std::size_t(chance.Draw(0, int(i)))]);
        const int bottles = CountMixedBottles();
        // The colours that the crate needs move to the front, because the next line cuts off the
        // end. With 4 bottles, colours 0 to 3 stay even if the hardness asks for only three.
        std::ranges::partition(colors, [bottles](int color) { return color < bottles; });
        colors.resize(std::size_t(std::max(bottles, std::min(hardness.Colors(), motif.MostColors))));
        // After the cut, so that orange ends up last among those really used and the first roles
        // don't get it.
        if (auto orange = std::ranges::find(colors, Orange); orange != colors.end()) std::swap(*orange, colors.back());
        for (int color : colors)
            level.Colors.push_back(color + 1);
    }
    // Slots beyond the last colour begin again: with three colours, slot 4 is the same as slot 1.
    int ColorIn(int slot) const { return colors[std::size_t(slot) % colors.size()]; }

    /// As large as it is meant to be, and the board allows.
    std::vector<Motif::Row> FittingPicture() const
    {
        // Two halves have to fit side by side, so a mirrored motif may take only half of the
        // width.
        const int widest = motif.HasMirror ? MaxBoardSize / 2 : MaxBoardSize;
        // Leaves the three rows that DrawOutline adds to any motif that isn't the whole board.
        const int highest = motif.At == Motif::Place::Whole ? MaxBoardSize : MaxBoardSize - 3;
        // Starts with the smallest form, in which the starred rows and columns are missing, and
        // keeps the last one that fits.
        std::vector<Motif::Row> picture = motif.Sized(0);
        for (int times = 1; times <= hardness.Size(); ++times) {
            std::vector<Motif::Row> larger = motif.Sized(times);
            // Rows that wait above take no room on the board and aren't counted in the height.
            if (int(larger[0].size()) > widest || int(larger.size() - AboveOf(larger)) > highest) break;
            picture = std::move(larger);
        }
        return picture;
    }

    /// Rows that aren't the board's, the line below them included.
    static std::size_t AboveOf(const std::vector<Motif::Row>& picture)
    {
        auto line = std::ranges::find(picture, Motif::Above, [](const Motif::Row& row) { return row[0].Base; });
        // Two waiting rows and the line give 3; a picture without a line gives 0. The first mark
        // is enough to tell, as the line is filled with the same mark in all columns.
        return line == picture.end() ? 0 : std::size_t(line - picture.begin()) + 1;
    }

    static std::vector<Motif::Row> CutOffAbove(std::vector<Motif::Row>& picture)
    {
        // With two waiting rows, three leave the picture and two are returned, as the line itself
        // is dropped. The copy is made before erasing, which would spoil the iterator.
        const auto board = picture.begin() + long(AboveOf(picture));
        std::vector<Motif::Row> above(picture.begin(), board);
        if (!above.empty()) above.pop_back();
        picture.erase(picture.begin(), board);
        return above;
    }

    /// More of what is asked for, after a row of cubes. Nothing if that would hang itself up.
    std::vector<Motif::Row> SecondAct(int width) const
    {
        auto isFit = [this](const Motif::Role& role) {
            const Piece& piece = *cast.PlayerOf(role.Letter);
            const game::ItemKind* kind = game::ItemResourcesManager::GetKind(piece.Type);
            // Must be asked for, fall by itself and fill a single cell. A cover has no cell of its
            // own to fall in, and a large piece would need its neighbours kept free.
            return role.IsGoal && !piece.Covers && kind && kind->Traits.Falls &&
                   game::OtherCellsOf(piece.Type, game::Direction::Left).empty();
        };
        const auto role = std::ranges::find_if(motif.Roles, isFit);
        // A motif that already lets something drop gets no second act.
        if (role == motif.Roles.end() || motif.DropShare > 0) return {};
        // The upper row holds the role in every other column, 0, 2 and 4 for a width of 5; the
        // lower one stays '_', which LetWait turns into cubes.
        std::vector<Motif::Row> rows(2, Motif::Row(std::size_t(width), {.Base = '_'}));
        for (std::size_t x = 0; x < rows[0].size(); x += 2)
            rows[0][x].Base = role->Letter;
        return rows;
    }

    /// Falls in later; the other columns get cubes meanwhile.
    void LetWait(const std::vector<Motif::Row>& above, int left)
    {
        // For a mirrored motif this runs twice with the same size. The second resize changes
        // nothing, so the left half stays. With no rows the refill stays empty, and the draft
        // leaves that part out.
        level.Refill.resize(above.size(), std::vector(std::size_t(Width()), std::string(Cube)));
        for (std::size_t row = 0; row < above.size(); ++row)
            for (std::size_t column = 0; column < above[row].size(); ++column)
                if (const Motif::Mark& mark = above[row][column]; mark.Base != '_')
                    level.Refill[row][std::size_t(left) + column] = TokenOf(mark, left + int(column), int(row));
    }

    void AddDrop()
    {
        // A set, since the loop below meets the same token again and again, and a tile listed
        // twice would weigh double.
        std::set<std::string> tiles;
        if (motif.Drop) tiles.emplace(motif.Drop->Tiles[0]);
        for (int x = 0; motif.DropRole && x < MaxBoardSize; ++x)
            tiles.insert(TokenOf({.Base = motif.DropRole}, x, 0));  // in all its looks
        if (tiles.empty()) return;
        std::string group = Text("group  2 ratio=", motif.DropShare, " turn=1 :");
        for (const std::string& tile : tiles)
            group += " " + tile + "*1";
        level.Groups.push_back(group);
        // A limit needs a role to count; Motif's reader refuses one without it. The condition
        // follows directly after the line of its group.
        if (motif.MostAtOnce == 0) return;
        const std::string_view count = game::GroupCondition::NameOf(cast.PlayerOf(motif.DropRole)->Type);
        level.Groups.push_back(Text("  when ", count, " < ", motif.MostAtOnce));
    }

    void DrawOutline(const std::vector<Motif::Row>& picture)
    {
        // A mirrored motif needs room for both halves.
        const int least = int(picture[0].size()) * (motif.HasMirror ? 2 : 1), high = int(picture.size());
        // For a motif that is the whole board these stay as they are: the outline is exactly as
        // large as the picture, uncut, and its lowest row is 0.
        int width = least, height = high, cut = 0;
        if (motif.At != Motif::Place::Whole) {
            // One time in four the board is narrower, 7 or 8 columns, unless the motif needs more.
            // An odd remainder is then evened out: a motif 4 wide on 7 columns gets 8 and has two
            // free on both sides. Taking one off can't make it too narrow, as an odd remainder is
            // at least 1.
            width = std::max(least, chance.OneIn(4) ? chance.Draw(7, 8) : MaxBoardSize);
            // In the middle if possible.
            if (!motif.HasMirror && (width - least) % 2 != 0) width += width < MaxBoardSize ? 1 : -1;
            height = std::max(high + 3, chance.Draw(8, MaxBoardSize));
            cut = chance.Draw(0, Outline::Cuts - 1);
        }
        const Outline outline(width, height, cut);
        // From the top down, because the board's first row is the top one while y counts from
        // below.
        for (int y = height - 1; y >= 0; --y) {
            auto& row = level.Board.emplace_back();
            for (int x = 0; x < width; ++x)
                row.emplace_back(outline.Has(x, y) ? Cube : Hole);
        }
        // At least 3 unless the motif is the whole board. In the middle, 5 spare rows put it on
        // row 2; at the bottom the row stays 0.
        const int room = height - high;
        switch (motif.At) {
            case Motif::Place::Low:
                bottom = std::min(room, chance.Draw(1, 2));
                break;
            case Motif::Place::Middle:
                bottom = room / 2;
                break;
            case Motif::Place::Top:
                bottom = room;
                break;
            default:
                break;
        }
    }

    void PutAt(const std::vector<Motif::Row>& picture, int left, int lowest)
    {
        for (std::size_t row = 0; row < picture.size(); ++row)
            for (std::size_t column = 0; column < picture[row].size(); ++column) {
                const Motif::Mark& mark = picture[row][column];
                // Leaves what the outline has there, a cube or a hole. Other marks replace the
                // cell even where the outline was cut.
                if (mark.Base == '_') continue;
                // The picture's last row lands on the lowest one: of three rows put at 2, the
                // first gets y = 4.
                const int x = left + int(column), y = lowest + int(picture.size() - 1 - row);
                level.At(x, y) = TokenOf(mark, x, y);
            }
    }

    std::string TokenOf(const Motif::Mark& mark, int x, int y)
    {
        if (mark.Base == '.') return std::string(Hole);
        if (mark.Base == '=') return std::string(Rest);
        Token token;
        // A digit names a slot, not a colour: '1' is the first colour chosen for this level. Tiles
        // of coloured cubes count from 1, hence the 1 added. An 'o' keeps the token's usual cube.
        if (mark.Base >= '1' && mark.Base <= '9') token.Tile = std::to_string(ColorIn(mark.Base - '1') + 1);
        if (cast.PlayerOf(mark.Base)) Place(token, mark.Base, mark.Facing, x, y);
        // The covers add to the token after the base has set its tile.
        for (char cover : mark.Covers)
            Place(token, cover, 0, x, y);
        return token.Text();
    }

    int ColorOf(char role, int x, int y) const
    {
        const Piece& piece = *cast.PlayerOf(role);
        // A role without a colour of its own has a negative slot and takes the first colour.
        int color = ColorIn(std::max(0, cast.ColorOf(role)));
        // Neighbouring cells begin at different slots, and colours in which the piece doesn't come
        // are skipped. With colours 2, 0, 5 and a piece that has five, x + y = 2 meets 5, goes on
        // and gets 2. Six tries reach all the colours there can be.
        if (motif.FindRole(role)->HasAllColors)
            for (int slot = x + y, tries = 0; tries < 6; ++tries, ++slot)
                if ((color = ColorIn(slot)) < piece.Colors) break;
        return color;
    }

    void Place(Token& token, char role, char facing, int x, int y)
    {
        const Piece& piece = *cast.PlayerOf(role);
        const int color = ColorOf(role, x, y);
        switch (piece.Type) {
            case ItemType::Bubble:
                token.Bubble = "+";
                return;
            case ItemType::Ivy:
                token.Ivy = piece.Tiles[0];
                return;
            case ItemType::Cage:
                token.Add(std::string(piece.Tiles[0]));
                return;
            case ItemType::Wall:
                // Cells under the same role letter get the same wall. The capacity is 10, 13 or 16
                // by strength, and the colour counts from 0 here, unlike in the tiles of cubes.
                token.Add(Text("wall=", char(role - 'A' + 'a'), ",capacity=", 10 + 3 * hardness.Strength(),
                               ",matchtype=", color));
                return;
            case ItemType::Blaster:
                PlaceBlaster(token, color, facing);
                return;
            case ItemType::Barrel:
                // Not the piece's own tile: that one goes into group 3, which Make adds for
                // barrels.
                token.Tile = BarrelOfGroup;
                return;
            default:
                break;
        }
        // Looks alternate like a chessboard's fields, sides are 0 in the left half and 1 in the
        // right, and otherwise the strength decides. On a board 8 wide, columns 4 to 7 are the
        // right half.
        int variant = piece.By == Variants::Looks   ? x + y
                      : piece.By == Variants::Sides ? 2 * x >= Width()
                                                    : hardness.Strength();
        token.Tile = piece.Tile(color, variant);
    }

    void PlaceBlaster(Token& token, int color, char facing) const
    {
        struct Way {
            char Mark;
            game::Direction Where;
            int Tiles[5];  // by colour
        };
        static constexpr Way Ways[] = {{'>', game::Direction::Right, {153, 157, 183, 187, 191}},
                                       {'<', game::Direction::Left, {173, 177, 203, 207, 211}},
                                       {'^', game::Direction::Up, {171, 175, 201, 205, 209}},
                                       {'v', game::Direction::Down, {172, 176, 202, 206, 210}}};
        const auto* way = std::ranges::find(Ways, facing, &Way::Mark);
        // A blaster drawn without an arrow faces right, the first way in the table.
        if (way == std::end(Ways)) way = Ways;
        token.Tile = std::to_string(way->Tiles[color]);
        token.Add(Text("direction=", int(way->Where), ",capacity=", 6 + 2 * hardness.Strength(), ",matchtype=", color));
    }

    /// Nothing would ever fall there.
    void OpenBelowWhatStays()
    {
        // The mark is set anew for each column. A cell is looked at before it can seal, so only
        // those below are opened, and only plain cubes: what the motif put there stays.
        for (int x = 0; x < Width(); ++x)
            for (int y = Height() - 1, sealed = 0; y >= 0; --y) {
                std::string& cell = level.At(x, y);
                if (sealed && cell == Cube) cell = Hole;
                for (const Piece* piece : cast.Players)
                    if (piece->StaysForGood() && std::ranges::find(piece->Tiles, cell) != piece->Tiles.end())
                        sealed = 1;
            }
    }

    /// Everything of a kind that stands on the board.
    void AddGoals()
    {
        // Players and the motif's roles are walked by the same index, so both lists have to be in
        // the same order.
        for (std::size_t i = 0; i < cast.Players.size(); ++i) {
            const Piece& piece = *cast.Players[i];
            if (!motif.Roles[i].IsGoal) continue;
            const bool isEndless = piece.HowMany == Supply::Endless;
            // A count on the board would say nothing where machines go on sending, so the least
            // worth asking for is taken.
            int count = isEndless ? piece.Worth[0] : CountOf(piece);
            // What drops in later isn't on the board yet: a motif's 10 become 10, 12 or 14 by
            // strength.
            if (motif.Roles[i].Letter == motif.DropRole) count += motif.DropGoal + 2 * hardness.Strength();
            // Different pieces with the same goal are added up. A piece that plays two roles must
            // not be, because CountOf has already found all of its kind: six of them make a goal
            // of 6, not 12.
            auto goal = std::ranges::find(level.Goals, piece.Goal, &DraftGoal::Name);
            if (goal == level.Goals.end())
                level.Goals.push_back({std::string(piece.Goal), count, isEndless});
            else if (std::find(cast.Players.begin(), cast.Players.begin() + long(i), &piece) ==
                     cast.Players.begin() + long(i))
                goal->Count += count, goal->IsEndless |= isEndless;
        }
        // A role that stands only in starred rows or columns has gone with them.
        std::erase_if(level.Goals, [](const DraftGoal& goal) { return goal.Count == 0; });
        // Added after the empty goals are gone. The motif's colour is a slot counted from 1, and
        // 30 cubes become 30, 34 or 38 by strength.
        for (Motif::CubeGoal cubes : motif.Cubes)
            level.Goals.push_back({CubeGoals[ColorIn(cubes.Color - 1)], cubes.Count + 4 * hardness.Strength()});
    }

    int CountOf(const Piece& piece)
    {
        int count = 0;
        // What waits in the refill counts as well, since it reaches the board later.
        for (const auto* rows : {&level.Refill, &level.Board})
            for (const auto& row : *rows)
                for (const std::string& cell : row)
                    for (std::size_t tile = 0; tile < piece.Tiles.size(); ++tile) {
                        // A cover can stand anywhere in the token; any other piece must be the
                        // tile itself, or "2" would be found in "21".
                        const bool isThere = piece.Covers
                                                 ? cell.find(piece.Tiles[tile]) != cell.npos
                                                 : cell.substr(0, cell.find_first_of("+^{")) == piece.Tiles[tile];
                        // Tiles beyond the last worth use that one: with worths 1 and 2, a third
                        // tile counts 2.
                        if (isThere) count += piece.Worth[std::min(tile, piece.Worth.size() - 1)];
                    }
        return count;
    }

    const Cast& cast;
    const Motif& motif;
    int number;
    Hardness hardness;
    Chance& chance;
    std::vector<int> colors;  // those of the coloured roles first
    int bottom = 0;           // the motif's lowest row
    Draft level;
};

}  // namespace

// A new maker each time, so only the chance carries anything over from one level to the next.
Draft LayOut(const Cast& cast, int number, Hardness hardness, Chance& chance)
{
    return Maker(cast, number, hardness, chance).Make();
}

}  // namespace compose
