/*
 * Reads motifs from text files, checks them and gives their pictures in other sizes or turned
 * around. The reader takes one line at a time: indented ones draw the picture, the others begin a
 * motif or say something about the latest one. A motif is checked as a whole only when the next
 * begins or the text ends, so its statements may come in any order around the picture. Faults are
 * thrown as bare sentences and get their file, line and motif on the way out. Growing and turning
 * work on copies, so the picture that was read stays as it is.
 */
#include "tools/levels/compose/Motif.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <set>
#include <sstream>
#include <stdexcept>

#include "game/core/Numbers.h"
#include "game/core/TextParts.h"
#include "game/levelfile/rules/GroupCondition.h"
#include "game/levelfile/tiles/Footprint.h"

namespace compose {

namespace {

bool IsRole(char letter)
{
    return letter >= 'A' && letter <= 'Z';
}

std::vector<std::string> Words(const std::string& text)
{
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

// Never returns, which lets functions with a result end in it. Read adds the place to the text.
[[noreturn]] void Refuse(const std::string& what)
{
    throw std::runtime_error(what);
}

// Expects at least one character. The parts are taken from the end: "BA>" is the base 'A', covered
// by 'B', facing right.
Motif::Mark ParseMark(std::string text)
{
    Motif::Mark mark;
    // A single character is always the base, so an arrow alone isn't a facing and gets refused
    // below.
    if (text.size() > 1 && std::string_view("<>^v").find(text.back()) != std::string_view::npos) {
        mark.Facing = text.back();
        text.pop_back();
    }
    mark.Base = text.back();
    mark.Covers = text.substr(0, text.size() - 1);
    bool isKnown = IsRole(mark.Base) || std::string_view("o._=12345").find(mark.Base) != std::string_view::npos;
    if (!isKnown || !std::ranges::all_of(mark.Covers, IsRole)) Refuse("no cell is '" + text + "'");
    return mark;
}

class Reader {
public:
    std::vector<Motif> Read(std::string_view text, const std::string& fileName)
    {
        std::istringstream lines{std::string(text)};
        int number = 0;
        try {
            for (std::string line; std::getline(lines, line);) {
                ++number;
                // The rest of a line after '#' goes before anything else is looked at, so a line
                // with only a remark counts as empty, even inside a picture.
                line = line.substr(0, line.find('#'));
                if (!game::Trim(line).empty()) ReadLine(line);
            }
            // The last motif has no successor whose beginning would check it.
            Finish();
        } catch (const std::exception& fault) {
            // A fault found by Finish is reported with the name of the motif that ended, though
            // the line is already that of the next one.
            const std::string name = motifs.empty() ? "" : motifs.back().Name + ": ";
            throw std::runtime_error(fileName + ":" + std::to_string(number) + ": " + name + fault.what());
        }
        return std::move(motifs);
    }

private:
    void ReadLine(const std::string& line)
    {
        // Only a space in the first column makes a row; statements have to begin there.
        if (line[0] == ' ') return ReadRow(line);
        const std::vector<std::string> words = Words(line);
        const std::string& keyword = words[0];
        const std::string rest(game::Trim(std::string_view(line).substr(keyword.size())));
        if (keyword == "motif") {
            // Checks the motif before, so it has to run before the new one is added. Stars left
            // over from it must not mark the new picture's columns.
            Finish();
            motifs.push_back({.Name = rest});
            stars.clear();
            return;
        }
        if (motifs.empty()) Refuse("a motif begins with its name");
        // Also makes sure that a role has at least one piece, on which FirstLevel and Turned rely.
        if (words.size() < 2) Refuse("'" + keyword + "' says nothing");
        Motif& motif = motifs.back();
        if (keyword == "idea")
            motif.Idea = rest;
        else if (keyword == "at")
            ReadPlace(words);
        else if (keyword == "colours")
            motif.MostColors = Number(words[1]);
        else if (keyword == "drop" && words.size() >= 3)
            ReadDrop(words);
        else if (keyword == "cubes")
            ReadCubes(words);
        else
            ReadRole(words);
    }

    static int Number(std::string_view text)
    {
        // Zero is refused as well, so that 0 can mean that a motif doesn't mention a number.
        if (auto number = game::ReadInt(text); number && *number > 0) return *number;
        Refuse("a number expected: '" + std::string(text) + "'");
    }

    static const Piece& PieceOf(const std::string& name)
    {
        if (const Piece* piece = FindPiece(name)) return *piece;
        Refuse("no piece is called '" + name + "'");
    }

    void ReadPlace(const std::vector<std::string>& words)
    {
        static constexpr std::string_view Places[] = {"bottom", "low", "middle", "top", "whole"};
        auto place = std::ranges::find(Places, words[1]);
        if (place == std::end(Places)) Refuse("no place is called '" + words[1] + "'");
        // The place in the list becomes the enumerator, so both must have the same order.
        motifs.back().At = Motif::Place(place - std::begin(Places));
        motifs.back().HasMirror = words.size() > 2 && words[2] == "mirror";
    }

    void ReadDrop(const std::vector<std::string>& words)
    {
        Motif& motif = motifs.back();
        // One character is a role of this motif, a longer word the name of a piece. Whether the
        // role exists is checked in Finish, as it may be written further down.
        if (words[1].size() == 1)
            motif.DropRole = words[1][0];
        else
            motif.Drop = &PieceOf(words[1]);
        motif.DropShare = Number(words[2]);
        for (std::size_t i = 3; i < words.size(); ++i) {
            // After the share, '+' gives what is asked for in addition and '<' the most there may
            // be at once: "drop A 5 +10 <3" is a share of 5, 10 more and a limit of 3.
            const int number = Number(std::string_view(words[i]).substr(1));
            if (words[i][0] != '+' && words[i][0] != '<') Refuse("'" + words[i] + "' says nothing of what falls in");
            (words[i][0] == '+' ? motif.DropGoal : motif.MostAtOnce) = number;
        }
    }

    void ReadCubes(const std::vector<std::string>& words)
    {
        for (std::size_t i = 1; i < words.size(); ++i) {
            if (words[i].size() < 3 || words[i][1] != '=') Refuse("cubes are asked for as '1=30'");
            // The number before '=' is one digit, a slot among the level's colours counted from 1.
            motifs.back().Cubes.push_back({Number(words[i].substr(0, 1)), Number(words[i].substr(2))});
        }
    }

    void ReadRole(const std::vector<std::string>& words)
    {
        // The letter comes first, then its marks: "A!~" is asked for and comes in all colours.
        Motif::Role role{.Letter = words[0][0]};
        for (char mark : words[0].substr(1))
            if (mark == '!')
                role.IsGoal = true;
            else if (mark == '~')
                role.HasAllColors = true;
            else
                Refuse("unknown statement '" + words[0] + "'");
        if (!IsRole(role.Letter)) Refuse("unknown statement '" + words[0] + "'");
        for (std::size_t i = 1; i < words.size(); ++i) {
            role.Players.push_back(&PieceOf(words[i]));
            // Whichever piece is cast may become a goal, so all of them need one.
            if (role.IsGoal && role.Players.back()->Goal.empty()) Refuse("nobody can ask for '" + words[i] + "'");
        }
        motifs.back().Roles.push_back(std::move(role));
    }

    void ReadRow(const std::string& line)
    {
        if (motifs.empty()) Refuse("a picture without a motif");
        Motif& motif = motifs.back();
        // A line of stars alone marks columns. It is kept by character positions until the first
        // row shows which cells begin there.
        if (line.find_first_not_of(" *") == line.npos) {
            for (std::size_t at = 0; at < line.size(); ++at)
                if (line[at] == '*') stars.insert(at);
            return;
        }
        if (line.find_first_not_of(" -") == line.npos) {
            if (motif.Picture.empty()) Refuse("nothing waits above the board");
            // The line becomes a row of its own, as wide as the others, and never repeats, so that
            // exactly one separates what waits from the board at any size.
            motif.Picture.push_back(Motif::Row(motif.RepeatsColumn.size(), {.Base = Motif::Above}));
            motif.RepeatsRow.push_back(false);
            return;
        }
        Motif::Row row;
        bool repeats = false;
        for (std::size_t at = line.find_first_not_of(' '); at < line.size(); at = line.find_first_not_of(' ', at)) {
            std::size_t end = std::min(line.find(' ', at), line.size());
            const std::string token = line.substr(at, end - at);
            // A star among the cells marks the row itself and isn't a cell.
            if (token == "*") {
                repeats = true;
            } else {
                row.push_back(ParseMark(token));
                // The first row sets the width and uses up the stars, but only where a token
                // begins exactly below: a star at position 4 needs a token that starts at 4.
                if (motif.Picture.empty()) motif.RepeatsColumn.push_back(stars.erase(at) > 0);
            }
            at = end;
        }
        // Also catches stars written further down, since only the first row takes them.
        if (!stars.empty()) Refuse("a '*' stands above no cell");
        if (row.size() != motif.RepeatsColumn.size()) Refuse("a row of another length");
        motif.Picture.push_back(std::move(row));
        motif.RepeatsRow.push_back(repeats);
    }

    void Finish()
    {
        // Nothing has been read yet when the first motif begins.
        if (motifs.empty()) return;
        const Motif& motif = motifs.back();
        if (motif.Name.empty() || motif.Idea.empty() || motif.Picture.empty())
            Refuse("a motif needs a name, an idea and a picture");
        if (!names.insert(motif.Name).second) Refuse("a second motif '" + motif.Name + "'");
        // Letters other than capitals are ordinary cells and need no player.
        auto check = [&](char letter) {
            if (IsRole(letter) && !motif.FindRole(letter)) Refuse(std::string("nobody plays '") + letter + "'");
        };
        if (motif.DropRole) check(motif.DropRole);
        if (!motif.DropRole && motif.DropGoal + motif.MostAtOnce > 0) Refuse("only a role's pieces are counted");
        // Layout writes this limit as a condition with the piece's name in it, so each piece that
        // may play the role must have one.
        if (motif.MostAtOnce > 0)
            for (const Piece* piece : motif.FindRole(motif.DropRole)->Players)
                if (game::GroupCondition::NameOf(piece->Type).empty())
                    Refuse("no level can tell how many of '" + std::string(piece->Name) +
                           "' there are: '<' is not for it");
        for (const Motif::Row& row : motif.Picture)
            for (const Motif::Mark& mark : row) {
                check(mark.Base);
                std::ranges::for_each(mark.Covers, check);
            }
        // The smaller of both drawings, so that a motif and its mirror image get the same one.
        // Turning needs the roles, to know which pieces are wide, hence it waits until here.
        motifs.back().Drawing = std::min(Draw(motif.Picture), Draw(motif.Turned(motif.Picture)));
        bool hasGoal = !motif.Cubes.empty() || std::ranges::any_of(motif.Roles, &Motif::Role::IsGoal);
        if (!hasGoal) Refuse("'" + motif.Name + "' asks for nothing");
    }

    static std::string Draw(const std::vector<Motif::Row>& picture)
    {
        // Roles are renamed in the order they appear, and '_' is drawn like 'o'. Thus "C _ B" and
        // "A o C" both become "A o B", and motifs that differ only in letters can be recognised.
        // Facings are left out.
        std::string drawing, roles;  // each is called by its place among them
        for (const Motif::Row& row : picture) {
            for (const Motif::Mark& mark : row) {
                for (char letter : mark.Covers + mark.Base) {
                    if (IsRole(letter) && roles.find(letter) == roles.npos) roles += letter;
                    drawing += IsRole(letter) ? char('A' + roles.find(letter)) : letter == '_' ? 'o' : letter;
                }
                drawing += ' ';
            }
            drawing += '/';
        }
        return drawing;
    }

    std::vector<Motif> motifs;
    std::set<std::string> names;
    std::set<std::size_t> stars;  // of the columns below, by their place in the line
};

/// The parts of a list, those marked so many times. Marked neighbours repeat together.
template <class T>
std::vector<T> Repeat(const std::vector<T>& list, const std::vector<bool>& marked, int times)
{
    // Both lists have to be of the same length. With b and c marked in a b c d, two times give a b
    // c b c d, and zero times a d.
    std::vector<T> repeated;
    for (std::size_t i = 0; i < list.size();) {
        std::size_t end = i + 1;
        // An unmarked part stops this at once and goes over alone, one time.
        while (marked[i] && end < list.size() && marked[end])
            ++end;
        for (int time = marked[i] ? times : 1; time > 0; --time)
            repeated.insert(repeated.end(), list.begin() + long(i), list.begin() + long(end));
        i = end;
    }
    return repeated;
}

}  // namespace

const Motif::Role* Motif::FindRole(char letter) const
{
    // The pointer leads into the list of roles and holds only until that changes.
    auto role = std::ranges::find(Roles, letter, &Role::Letter);
    return role == Roles.end() ? nullptr : &*role;
}

bool Motif::CanShow(const Piece* piece) const
{
    auto canPlay = [piece](const Role& role) { return std::ranges::find(role.Players, piece) != role.Players.end(); };
    return Drop == piece || std::ranges::any_of(Roles, canPlay);
}

int Motif::FirstLevel() const
{
    // A role can be played from its earliest piece on, and the motif from the latest of its roles:
    // pieces of levels 5 and 20 for one role and 12 for another give 12.
    int first = Drop ? Drop->FirstLevel : 1;
    for (const Role& role : Roles)
        first = std::max(first, (*std::ranges::min_element(role.Players, {}, &Piece::FirstLevel))->FirstLevel);
    return first;
}

bool Motif::CanGrow() const
{
    // Without a star, Sized returns the same picture for any number.
    return std::ranges::count(RepeatsColumn, true) + std::ranges::count(RepeatsRow, true) > 0;
}

std::vector<Motif::Row> Motif::Sized(int times) const
{
    // Zero times leaves the starred rows and columns out, which is the smallest form.
    std::vector<Row> rows = Repeat(Picture, RepeatsRow, times);
    for (Row& row : rows)
        row = Repeat(row, RepeatsColumn, times);
    return rows;
}

std::vector<Motif::Row> Motif::Turned(std::vector<Row> picture) const
{
    // Tells whether a piece reaches to the right of its own cell. The first player speaks for the
    // role, and one that faces up or down counts as not wide.
    auto isWide = [this](const Mark& mark) {
        const Role* role = FindRole(mark.Base);
        if (!role || (mark.Facing != 0 && mark.Facing != '<' && mark.Facing != '>')) return false;
        auto others = game::OtherCellsOf(role->Players[0]->Type, game::Direction::Left);
        return std::ranges::any_of(others, [](game::CellOffset other) { return other.X > 0; });
    };
    // Reversing alone would put a wide piece behind its '=': "A = o" becomes "o = A", and the swap
    // makes it "o A =". Arrows to the sides change places, those up and down stay.
    for (Row& row : picture) {
        std::ranges::reverse(row);
        for (Mark& mark : row)
            if (mark.Facing == '<' || mark.Facing == '>') mark.Facing = mark.Facing == '<' ? '>' : '<';
        // A large piece stands on its left cell again.
        for (std::size_t x = 0; x + 1 < row.size(); ++x)
            if (row[x].Base == '=' && isWide(row[x + 1])) std::swap(row[x], row[x + 1]), ++x;
    }
    return picture;
}

std::vector<Motif> ParseMotifs(std::string_view text, const std::string& fileName)
{
    // A new reader for each text, so names have to be unique within one file.
    return Reader().Read(text, fileName);
}

std::vector<Motif> ReadMotifs(const std::filesystem::path& folder)
{
    // The order in which a folder lists its files isn't fixed; the set sorts them, so the motifs
    // come in the same order each time.
    std::set<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.insert(entry.path());
    std::vector<Motif> motifs;
    for (const auto& path : files) {
        std::ifstream file(path);
        for (Motif& motif : ParseMotifs(std::string(std::istreambuf_iterator<char>(file), {}), path.string()))
            motifs.push_back(std::move(motif));
    }
    return motifs;
}

}  // namespace compose
