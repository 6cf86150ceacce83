#include "tools/levels/compose/Layout.h"

#include <algorithm>
#include <cstdlib>

#include "tools/levels/compose/Outline.h"
#include "tools/levels/compose/Text.h"

namespace compose {

namespace {

constexpr std::string_view Cube = "21", Hole = ".", Covered = "9";
constexpr const char* CubeGoals[] = {"yellowcubegoal", "redcubegoal",    "bluecubegoal",
                                     "greencubegoal",  "purplecubegoal", "orangecubegoal"};
/// Layouts that are tried with the newest piece before another one may lead.
constexpr int Patience = 8;
/// Levels after its first one in which a new piece leads every second level.
constexpr int Newness = 16;
/// Most of the board that pieces may take; those that only one colour hurts are the hardest.
constexpr double Fullest = 0.36, FullestOfColors = 0.2;
constexpr int MostGoals = 3;

class Maker {
public:
    Maker(int number, const Look& before, unsigned seed, int attempt)
        : number(number),
          attempt(attempt),
          chance(seed * 2654435761u + unsigned(number) * 40503u + unsigned(attempt) * 977u),
          outline(Outline::Random(chance, before.Cut)),
          before(before)
    {
    }

    Layout Make()
    {
        ChooseColors();
        for (int y = outline.Height() - 1; y >= 0; --y) {
            auto& row = level.Board.emplace_back();
            for (int x = 0; x < outline.Width(); ++x)
                row.emplace_back(outline.Has(x, y) ? Cube : Hole);
        }
        pattern = chance.Draw(0, int(Patterns().size()) - 1);
        if (pattern == before.Pattern) pattern = (pattern + 1) % int(Patterns().size());
        const Piece& leading = ChooseLeading();
        Put(leading);
        if (number > 30 && chance.OneIn(2)) AddCompany(leading);
        if (number > 40 && chance.OneIn(5)) AddSpecial();
        AddCubeGoals();
        level.Name = std::string(leading.Name) + ", " + Patterns()[std::size_t(pattern)].Name;
        return {std::move(level), {outline.Cut(), pattern, leading.Type}};
    }

private:
    void ChooseColors()
    {
        int count = chance.OneIn(3) ? 5 : 4;
        std::vector<int> all = {1, 2, 3, 4, 5};
        if (number > 100) all.push_back(6);
        while (int(level.Colors.size()) < count) {
            auto color = all.begin() + chance.Draw(0, int(all.size()) - 1);
            level.Colors.push_back(*color);
            all.erase(color);
        }
        std::ranges::sort(level.Colors);
    }

    /// The newest piece often, else one that was there some levels ago.
    const Piece& ChooseLeading()
    {
        std::vector<const Piece*> known;
        for (const Piece& piece : Calendar())
            if (piece.FirstLevel <= number && piece.Type != before.Piece && Leads(piece)) known.push_back(&piece);
        const Piece& newest = *known.back();
        if (attempt < Patience && number - newest.FirstLevel < Newness && (number - newest.FirstLevel) % 2 == 0)
            return newest;
        // The later half of what is known comes twice as often.
        std::size_t from = chance.OneIn(2) ? known.size() / 2 : 0;
        return *known[std::size_t(chance.Draw(int(from), int(known.size()) - 1))];
    }

    static bool Leads(const Piece& piece) { return !piece.Goal.empty(); }

    void AddCompany(const Piece& leading)
    {
        std::vector<const Piece*> fitting;
        for (const Piece& piece : Calendar())
            if (piece.FirstLevel + 5 < number && piece.Type != leading.Type && piece.Type != before.Piece &&
                piece.Where != leading.Where && (piece.Goal.empty() || piece.Goal != leading.Goal))
                fitting.push_back(&piece);
        if (!fitting.empty()) Put(*chance.OneOf(fitting));
    }

    bool IsFree(int x, int y) { return outline.Has(x, y) && level.At(x, y) == Cube; }
    bool InPattern(int x, int y) const
    {
        int fromMiddle = std::abs(2 * x - (outline.Width() - 1));
        return outline.Has(x, y) && Patterns()[std::size_t(pattern)].Has(fromMiddle, x, y, outline);
    }
    int Mirrored(int x) const { return outline.Width() - 1 - x; }

    std::string Tile(const Piece& piece, int variant)
    {
        if (!piece.Colored) {
            // The stronger ones come later.
            int strongest = std::min(int(piece.Tiles.size()) - 1, (number - piece.FirstLevel) / 12);
            return std::string(piece.Tiles[std::size_t(std::min(variant % int(piece.Tiles.size()), strongest))]);
        }
        std::vector<std::string_view> fitting;
        for (int color : level.Colors)
            if (color <= int(piece.Tiles.size())) fitting.push_back(piece.Tiles[std::size_t(color - 1)]);
        return std::string(fitting[std::size_t(variant) % fitting.size()]);
    }

    void Put(const Piece& piece)
    {
        placed = 0;
        switch (piece.Where) {
            case Place::Pattern:
                FillPattern(piece, int((piece.Colored ? FullestOfColors : Fullest) * outline.Count()));
                break;
            case Place::Some:
                FillPattern(piece, chance.Draw(2, 5) * 2);
                break;
            case Place::Cover:
                CoverPattern(piece);
                break;
            case Place::Edge:
                PutPairs(piece, 0, chance.Draw(1, 2));
                break;
            case Place::Top:
                PutOnTop(piece);
                break;
            case Place::Low:
                for (int x = 1 + chance.Draw(0, 1); x <= Mirrored(x); x += 2)
                    PutBoth(piece, x, 1);
                break;
            case Place::Square:
                PutSquares(piece);
                break;
            case Place::Rows:
                PutRow(piece, chance.Draw(1, 3));
                if (chance.OneIn(3)) PutRow(piece, chance.Draw(4, 5));
                break;
            case Place::Blaster:
                PutBlasters();
                break;
            case Place::Wall:
                PutWall();
                break;
            case Place::FromAbove:
                AddGroup(Text("ratio=6 turn=1 : ", piece.Tiles[0], "*1"));
                break;
        }
        level.HasPotions |= piece.Type == game::ItemType::Potion;
        bool isShown = std::ranges::find(level.Goals, piece.Goal, &DraftGoal::Name) != level.Goals.end();
        if (!piece.Goal.empty() && placed > 0 && !isShown)
            level.Goals.push_back({std::string(piece.Goal), placed, piece.HowMany});
    }

    void PutOne(const Piece& piece, int x, int y, int variant)
    {
        if (!IsFree(x, y)) return;
        level.At(x, y) = Tile(piece, variant);
        ++placed;
    }
    /// The same on the left and on the right.
    void PutBoth(const Piece& piece, int x, int y)
    {
        int variant = chance.Draw(0, 11);
        PutOne(piece, x, y, variant);
        if (x != Mirrored(x)) PutOne(piece, Mirrored(x), y, variant);
    }

    /// From the lowest row up, until there are enough.
    void FillPattern(const Piece& piece, int most)
    {
        std::vector<std::pair<int, int>> cells;
        for (int y = 0; y < outline.Height(); ++y)
            for (int x = 0; x <= Mirrored(x); ++x)
                if (InPattern(x, y) && IsFree(x, y)) cells.emplace_back(x, y);
        if (cells.empty()) cells = {{1, 1}, {3, 2}};
        // Evenly thinned when the pattern has too many.
        double step = std::max(1., 2 * double(cells.size()) / most);
        for (double i = 0; i < double(cells.size()) && placed < most; i += step)
            PutBoth(piece, cells[std::size_t(i)].first, cells[std::size_t(i)].second);
    }

    void CoverPattern(const Piece& piece)
    {
        int most = int(Fullest * outline.Count());
        for (int y = 0; y < outline.Height(); ++y)
            for (int x = 0; x < outline.Width() && placed < most; ++x)
                if (InPattern(x, y) && IsFree(x, y)) {
                    level.At(x, y) += piece.Tiles[0];
                    ++placed;
                }
    }

    void PutPairs(const Piece& piece, int x, int pairs)
    {
        for (int y = chance.Draw(0, 2); pairs > 0 && y < outline.Height() - 2; y += 3)
            if (IsFree(x, y)) {
                PutBoth(piece, x, y);
                --pairs;
            }
    }

    void PutOnTop(const Piece& piece)
    {
        for (int x = chance.Draw(0, 2); x < outline.Width(); x += chance.Draw(2, 4))
            for (int y = outline.Height() - 1; y > outline.Height() / 2; --y)
                if (IsFree(x, y)) {
                    PutOne(piece, x, y, 0);
                    break;
                }
        AddGroup(Text("ratio=4 turn=1 : ", piece.Tiles[0], "*1\nwhen   countofduck < 3"));
    }

    /// Each needs two by two cells and stands on its lower left one.
    void PutSquares(const Piece& piece)
    {
        auto hasRoom = [this](int x, int y) {
            return IsFree(x, y) && IsFree(x + 1, y) && IsFree(x, y + 1) && IsFree(x + 1, y + 1);
        };
        auto put = [&](int x, int y, int variant) {
            for (auto [right, up] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 1}})
                level.At(x + right, y + up) = Covered;
            level.At(x, y) = Tile(piece, variant);
            ++placed;
        };
        bool falls = piece.Type == game::ItemType::GiantDuck;
        int rows = falls ? 1 : chance.Draw(1, 2), x = chance.Draw(0, 2);
        for (int y = falls ? outline.Height() - 2 : chance.Draw(0, 2); rows > 0 && y < outline.Height() - 1;
             y += 3, --rows) {
            int variant = chance.Draw(0, 11), right = Mirrored(x) - 1;
            if (hasRoom(x, y)) put(x, y, variant);
            if (right > x + 1 && hasRoom(right, y)) put(right, y, variant + 1);
        }
    }

    void PutRow(const Piece& piece, int y)
    {
        int margin = chance.Draw(0, 2);
        for (int x = margin; x < outline.Width() - margin; ++x)
            PutOne(piece, x, y, 0);
    }

    void PutBlasters()
    {
        // By colour: to the right, up, down, to the left.
        static constexpr int Tiles[][4] = {{153, 171, 172, 173}, {157, 175, 176, 177}, {183, 201, 202, 203},
                                           {187, 205, 206, 207}, {191, 209, 210, 211}, {195, 213, 214, 215}};
        int y = chance.Draw(0, 2), color = chance.OneOf(level.Colors);
        auto put = [&](int x, bool toTheRight) {
            if (!IsFree(x, y) || !IsFree(x + 1, y)) return;
            level.At(x, y) = Text(Tiles[color - 1][toTheRight ? 0 : 3], "{direction=", toTheRight ? 7 : 4,
                                  ",capacity=8,matchtype=", color - 1, "}");
            level.At(x + 1, y) = Covered;
        };
        put(0, true);
        if (chance.OneIn(2)) put(outline.Width() - 2, false);
    }

    void PutWall()
    {
        int width = chance.Draw(2, 4), height = chance.Draw(2, 3), color = chance.OneOf(level.Colors);
        int left = (outline.Width() - width) / 2, lowest = chance.Draw(0, 2);
        std::string wall = Text("{wall=a,capacity=", chance.Draw(8, 16), ",matchtype=", color - 1, "}");
        for (int x = left; x < left + width; ++x)
            for (int y = lowest; y < lowest + height; ++y)
                if (IsFree(x, y)) level.At(x, y) += wall;
    }

    void AddSpecial()
    {
        static constexpr std::string_view Specials[] = {"81", "82", "83"};
        int x = chance.Draw(0, outline.Width() - 1), y = chance.Draw(0, 3);
        if (IsFree(x, y)) level.At(x, y) = chance.OneOf(Specials);
    }

    void AddGroup(const std::string& rest)
    {
        level.Groups.push_back(Text("group  ", level.Groups.size() + 2, " ", rest));
    }

    void AddCubeGoals()
    {
        int most = level.Goals.empty() ? 3 : chance.Draw(level.Goals.size() == 1 ? 1 : 0, 2);
        std::vector<int> colors = level.Colors;
        for (; most > 0 && int(level.Goals.size()) < MostGoals && !colors.empty(); --most) {
            auto color = colors.begin() + chance.Draw(0, int(colors.size()) - 1);
            level.Goals.push_back({CubeGoals[*color - 1], 30, Supply::Endless});
            colors.erase(color);
        }
    }

    int number, attempt;
    Chance chance;
    Outline outline;
    Look before;
    Draft level;
    int pattern = 0;
    int placed = 0;  // of the piece that is being put
};

}  // namespace

Layout LayOut(int number, const Look& before, unsigned seed, int attempt)
{
    return Maker(number, before, seed, attempt).Make();
}

}  // namespace compose
