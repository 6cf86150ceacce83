#include "tools/playtest/Planner.h"

#include <algorithm>

#include "engine/core/Random.h"

namespace playtest {

using game::ItemType;
using Special = Sketch::Special;
using Blast = Sketch::Blast;

namespace {

// Measured in cubes that leave the board, and found by playing. `Way` is a step down for a toy above, `Lock` a hit on
// what stands before something wanted, `Fuel` a cube that a collector takes; `Blow` is what a special item is worth
// wherever it hits.
constexpr float Hit = 5.5f, Way = 7, Lock = 4, Fuel = 1.5f, Blow = 3;
/// The part that counts now of a new special item's blast, of a combination with its neighbour, and of the next tap.
constexpr float Later = 0.3f, Beside = 0.3f, Next = 0.5f;
/// Of a hit on what hides again: the first one, and the second.
constexpr float Fleeting = 0.4f, Urgent = 1.6f;
/// Of everything, by a disco ball beside another special item.
constexpr float Most = 0.6f;
/// Places for a new special item that are tried, and taps that somebody who slips may take for the best.
constexpr std::size_t Places = 3, Tempting = 8;

}  // namespace

float Planner::WorthOfHit(const Sketch& board, int i)
{
    const Sketch::Spot& spot = board.At(i);
    const Sketch::Piece& piece = spot.Top;
    if (!spot.Exists) return 0;
    const float opens = spot.Opens * Lock;
    if (spot.HasIvy) return (board.IsWanted(int(ItemType::Ivy)) ? Hit : 1) + opens;
    float worth = board.IsBelowToy(i) ? Way : 0;
    if (piece.Color) {
        if (spot.HasBubble && board.IsWanted(int(ItemType::Bubble))) worth += Hit;
        return worth + (board.IsWanted(piece.Served) ? 1 : board.IsCollected(piece.Color) ? Fuel : 0);
    }
    if (piece.Kind != Special::None) return worth;
    if (!piece.Layers || (!piece.BySpecials && !piece.HurtBy)) return 0;
    if (board.IsWanted(piece.Served)) return worth + Hit * (!piece.Hides ? 1 : piece.Layers == 1 ? Urgent : Fleeting);
    const Sketch::Piece& inside = spot.Inside;
    if (board.IsWanted(inside.Served)) return worth + (inside.Color ? 1 : 0.7f * Hit);
    return worth + opens;
}

float Planner::WorthOfBlast(const Sketch& board, const Worths& worths, Blast blast, int color, int from)
{
    float worth = 0;
    board.VisitBlast(blast, color, from, [&](int i) {
        const Sketch::Piece& piece = board.At(i).Top;
        if (i != from && (!piece.Layers || piece.BySpecials)) worth += worths[std::size_t(i)];
    });
    return blast == Blast::MostOfAll ? Most * worth : worth;
}

float Planner::WorthOfGroup(const Sketch& board, const Worths& worths, const std::vector<int>& group)
{
    float worth = float(group.size());
    for (int i : group)
        worth += worths[std::size_t(i)];
    board.VisitHurt(group, board.At(group[0]).Top.Color, [&](int i) { worth += worths[std::size_t(i)]; });
    return worth;
}

float Planner::WorthOfMaking(const Sketch& board, const Worths& worths, const Sketch::Tap& tap, int at)
{
    const int color = board.At(at).Top.Color;
    auto blast = [&](Blast what) { return WorthOfBlast(board, worths, what, color, at); };
    float worth = Later * (tap.Makes == Special::AnyRocket ? (blast(Blast::Row) + blast(Blast::Column)) / 2
                           : tap.Makes == Special::Bomb    ? blast(Blast::Square)
                                                           : blast(Blast::Color));
    for (int way = 0; way < 4; ++way) {
        const Special other = board.At(board.Neighbour(at, way)).Top.Kind;
        if (other == Special::None) continue;
        auto isOne = [&](Special kind) { return other == kind || tap.Makes == kind; };
        worth = std::max(worth, Beside * blast(isOne(Special::Disco)  ? Blast::MostOfAll
                                               : isOne(Special::Bomb) ? Blast::WideCross
                                                                      : Blast::Cross));
    }
    return worth;
}

std::vector<Sketch::Tap> Planner::JudgedTaps(const Sketch& board, bool placesSpecials)
{
    Worths worths{};
    board.VisitAll([&](int i) { worths[std::size_t(i)] = WorthOfHit(board, i); });
    std::vector<Sketch::Tap> taps = board.Taps(), placed;
    for (Sketch::Tap& tap : taps) {
        if (tap.What != Blast::None) {
            tap.Gain = Blow + worths[std::size_t(tap.At)] +
                       WorthOfBlast(board, worths, tap.What, board.At(tap.At).Top.BallColor, tap.At);
            continue;
        }
        tap.Gain = WorthOfGroup(board, worths, tap.Group);
        if (tap.Makes == Special::None) continue;
        std::vector<std::pair<float, int>> places;
        for (int i : tap.Group)
            places.emplace_back(WorthOfMaking(board, worths, tap, i), i);
        std::ranges::sort(places, std::greater<>());
        places.resize(std::min(places.size(), placesSpecials ? Places : 1));
        for (auto [worth, at] : places) {
            placed.push_back(tap);
            placed.back().At = at;
            placed.back().Gain += worth;
        }
        tap.At = -1;
    }
    std::erase_if(taps, [](const Sketch::Tap& tap) { return tap.At < 0; });
    taps.insert(taps.end(), placed.begin(), placed.end());
    return taps;
}

bool Planner::IsInVain(const game::Cell* tapped) const
{
    Worths worths{};
    now.VisitAll([&](int i) { worths[std::size_t(i)] = WorthOfHit(now, i); });
    auto isMeant = [&](const Sketch::Tap& tap) {
        return std::ranges::any_of(tap.Group, [&](int i) { return now.CellAt(i) == tapped; });
    };
    const std::vector<Sketch::Tap> taps = now.Taps();
    const auto tap = std::ranges::find_if(taps, isMeant);
    return tap != taps.end() && tap->What == Sketch::Blast::None && tap->Makes == Sketch::Special::None &&
           WorthOfGroup(now, worths, tap->Group) <= float(tap->Group.size());
}

game::Cell* Planner::BestTap(bool slips) const
{
    std::vector<std::pair<float, int>> choices;
    for (const Sketch::Tap& tap : JudgedTaps(now, true)) {
        float next = 0;
        if (!isLastMove) {
            Sketch after = now;
            after.Play(tap);
            for (const Sketch::Tap& then : JudgedTaps(after, false))
                next = std::max(next, then.Gain);
        }
        choices.emplace_back(tap.Gain + Next * next, tap.At);
    }
    if (choices.empty()) return nullptr;
    std::ranges::sort(choices, std::greater<>());
    std::size_t taken = 0;
    if (slips && choices.size() > 1)
        taken = std::size_t(game::Random::Range(1, int(std::min(choices.size(), Tempting))));
    return now.CellAt(choices[taken].second);
}

}  // namespace playtest
