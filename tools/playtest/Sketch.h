#pragma once
#include <array>
#include <bitset>
#include <vector>

#include "game/board/level/Level.h"
#include "game/levelfile/LevelFile.h"

namespace playtest {

/// A drawing of the board on which taps are tried out. It knows hardly a piece by name: it asks each one what hits it
/// and which goal that serves. What falls in from above is unknown.
class Sketch {
public:
    static constexpr std::size_t MostSpots =
        (game::MaxBoardSize + 2) * (game::MaxBoardSize + 2);  ///< a margin around it
    enum class Special : unsigned char { None, AnyRocket, Lying, Standing, Bomb, Disco };
    /// What a special item, or several that go off together, reaches.
    enum class Blast : unsigned char { None, Row, Column, Square, Color, Cross, WideCross, WideSquare, MostOfAll, All };

    struct Piece {
        unsigned char Color = 0;  ///< of a cube, 1 to 6
        Special Kind = Special::None;
        unsigned char BallColor = 0;
        unsigned char Layers = 0;  ///< 0: a cube, a special item or nothing
        unsigned char HurtBy = 0;  ///< a bit for each colour
        unsigned char Served = 0;  ///< type of the goal
        bool Falls = true, BySpecials = true;
        bool IsToy = false;         ///< has to come down
        bool StaysForGood = false;  ///< however often it is hit
        bool Hides = false;         ///< again, unless the next tap hits it
        bool TakesColor = false;    ///< of the first group that hits it
        bool Blinks = false;        ///< serves its goal every other turn
        unsigned char Resting = 0;  ///< the goal, while it doesn't
        short Master = -1;          ///< of a piece over several cells: where it stands

        bool Stands() const { return Color || Kind != Special::None || Layers; }
    };
    struct Spot {
        Piece Top, Inside;  ///< Inside: of a cage
        bool Exists = false, HasIvy = false, HasBubble = false;
        bool WasHit = false;  ///< by the tap that is being tried
        float Opens = 0;      ///< hits that clear the way to what is wanted: how much of it waits behind
    };
    struct Tap {
        int At = -1;
        std::vector<int> Group;
        Blast What = Blast::None;  ///< None: cubes
        Special Makes = Special::None;
        float Gain = 0;
    };

    explicit Sketch(game::Level& level);

    const Spot& At(int i) const { return spots[std::size_t(i)]; }
    game::Cell* CellAt(int i) const;
    int Neighbour(int i, int way) const { return i + (way == 0 ? -1 : way == 1 ? 1 : way == 2 ? -stride : stride); }
    bool IsWanted(int type) const { return type != 0 && left[std::size_t(type)] > 0; }
    /// Its cubes fill a blaster or a wall.
    bool IsCollected(int color) const { return collected >> (color - 1) & 1; }
    /// A toy stands above it in its column.
    bool IsBelowToy(int i) const;
    /// All groups and special items that can be tapped, without their gain.
    std::vector<Tap> Taps() const;
    /// What the cubes of a group hit beside them, a large piece once.
    void VisitHurt(const std::vector<int>& group, int color, const auto& visit) const;
    void VisitBlast(Blast blast, int color, int from, const auto& visit) const;
    template <class Visit>
    void VisitAll(const Visit& visit) const
    {
        for (int x = 0; x < width; ++x)
            for (int y = 0; y < height; ++y)
                visit(Index(x, y));
    }

    void Play(const Tap& tap);

private:
    int Index(int x, int y) const { return (x + 1) * stride + y + 1; }
    Spot& SpotAt(int i) { return spots[std::size_t(i)]; }
    static Piece Draw(const game::Item& item);
    void FindLocks();
    void FollowGroup(std::vector<int>& group, std::bitset<MostSpots>& seen) const;
    Blast BlastOf(const std::vector<int>& group) const;
    /// By a group of that colour, or 0.
    void Hit(int i, int color);
    void EndTurn();
    void Fall();

    game::Level* level;
    int width, height, stride;
    unsigned char collected = 0;
    std::array<Spot, MostSpots> spots;
    std::array<short, game::ItemTypeCount> left{};  // by goal
};

void Sketch::VisitHurt(const std::vector<int>& group, int color, const auto& visit) const
{
    std::bitset<MostSpots> touched;
    for (int i : group)
        for (int way = 0; way < 4; ++way) {
            int n = Neighbour(i, way);
            const Spot& spot = At(n);
            if (!spot.Exists || touched[std::size_t(n)]) continue;
            if (!spot.HasIvy && !(spot.Top.Layers && spot.Top.HurtBy >> (color - 1) & 1)) continue;
            std::size_t master = spot.Top.Master >= 0 ? std::size_t(spot.Top.Master) : std::size_t(n);
            if (touched[master]) continue;
            touched[master] = touched[std::size_t(n)] = true;
            visit(n);
        }
}

void Sketch::VisitBlast(Blast blast, int color, int from, const auto& visit) const
{
    const int x = from / stride - 1, y = from % stride - 1;
    std::bitset<MostSpots> touched;  // a large piece takes one hit
    VisitAll([&](int i) {
        const Spot& spot = At(i);
        if (!spot.Exists) return;
        const int across = std::abs(i / stride - 1 - x), along = std::abs(i % stride - 1 - y);
        bool isIn = true;
        switch (blast) {
            case Blast::Row:
                isIn = along == 0;
                break;
            case Blast::Column:
                isIn = across == 0;
                break;
            case Blast::Square:
                isIn = across <= 1 && along <= 1;
                break;
            case Blast::Color:
                isIn = color && spot.Top.Color == color;
                break;
            case Blast::Cross:
                isIn = across == 0 || along == 0;
                break;
            case Blast::WideCross:
                isIn = across <= 1 || along <= 1;
                break;
            case Blast::WideSquare:
                isIn = across <= 3 && along <= 3;
                break;
            default:
                break;
        }
        if (!isIn) return;
        if (spot.Top.Master >= 0) {
            if (touched[std::size_t(spot.Top.Master)]) return;
            touched[std::size_t(spot.Top.Master)] = true;
        }
        visit(i);
    });
}

}  // namespace playtest
