#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "tools/levels/compose/Calendar.h"

namespace compose {

/// A small situation, written by hand as text:
///
///     motif  Cellar
///     idea   Break the {L}, then fetch the {T} below.
///     L      crate stone                a role, and which pieces can play it
///     T!     watermelon penguin         !: a goal, every one on the board
///     at     bottom
///          *
///       L  L  L                         the top row first
///       T  T  T
///
/// In the picture `o` is a cube, `1` to `5` one of a certain colour, `.` a hole and `_` whatever the board has there. A
/// large piece stands on its lower left cell, `=` is the rest of it. `WT` is T behind W, and `G>` looks to the right
/// (also `<`, `^`, `v`). Columns below a `*` may repeat, or go; so may a row that ends with one.
///
/// A coloured piece has one colour of the level: that of the first such role is 1, and so on. `T~` has all in turn.
///
/// `at`: bottom, low, middle, top or whole, which makes the picture the board; with `mirror` it stands on the left, and
/// turned round on the right. `cubes 1=30` makes cubes a goal, `drop barrel 5` lets pieces fall in among a hundred,
/// `colours 3` gives the level no more.
///
/// `drop T 20 +6 <3` lets a role's pieces fall in: the goal asks for six more than stand there, and another one comes
/// only while there are fewer than three, which a level can tell of balloons, ducks, jellies and watermelons. Rows
/// above a line of `-` wait over the board and fall in as their columns sink, the lowest first; `_` is any cube there,
/// too.
struct Motif {
    struct Role {
        char Letter = 0;
        bool IsGoal = false, HasAllColors = false;
        std::vector<const Piece*> Players;
    };
    struct Mark {
        std::string Covers;  ///< roles that lie over it, the outermost first
        char Base = 'o';
        char Facing = 0;
    };
    using Row = std::vector<Mark>;
    enum class Place { Bottom, Low, Middle, Top, Whole };
    static constexpr char Above = '-';
    struct CubeGoal {
        int Color = 1, Count = 0;
    };

    std::string Name, Idea;
    std::vector<Role> Roles;
    Place At = Place::Bottom;
    bool HasMirror = false;
    std::vector<CubeGoal> Cubes;
    const Piece* Drop = nullptr;
    char DropRole = 0;   ///< instead of a certain piece
    int DropShare = 0;   ///< percent of what falls in
    int DropGoal = 0;    ///< how many of them the goal asks for beside those that stand there
    int MostAtOnce = 0;  ///< 0 for no limit
    int MostColors = 5;
    std::vector<Row> Picture;  ///< a row of `Above` parts what waits over the board from the rest
    std::vector<bool> RepeatsColumn, RepeatsRow;
    /// The same for all that differ only in who plays in them, and where.
    std::string Drawing;

    int Width() const { return int(Picture[0].size()); }
    int Height() const { return int(Picture.size()); }
    const Role* FindRole(char letter) const;
    bool CanShow(const Piece* piece) const;
    /// From then on there is a piece for each role.
    int FirstLevel() const;
    bool CanGrow() const;
    /// Everything starred stands there so many times.
    std::vector<Row> Sized(int times) const;
    /// Left is right.
    std::vector<Row> Turned(std::vector<Row> picture) const;
};

/// From all texts of the folder. Throws std::runtime_error, which names the file and the line.
std::vector<Motif> ReadMotifs(const std::filesystem::path& folder);
std::vector<Motif> ParseMotifs(std::string_view text, const std::string& fileName);

}  // namespace compose
