#include "tools/levels/compose/Schedule.h"

#include <algorithm>
#include <cstdlib>

namespace compose {

namespace {

constexpr int Draws = 150;
/// Levels after its first one in which a new piece appears in every second level.
constexpr int Newness = 16;
/// Levels between two with the same motif, if possible.
constexpr int MotifRests = 14;

}  // namespace

void Schedule::Keep(int number, const game::LevelMetaData& level)
{
    levels[number] = {level.Name, level.Name.substr(0, level.Name.find(':')), PiecesIn(level)};
}

std::optional<Cast> Schedule::DrawCast(int number, const Piece* wanted, Chance& chance) const
{
    std::vector<const Motif*> suitable;
    for (const Motif& motif : motifs)
        if (!wanted || motif.CanShow(wanted)) suitable.push_back(&motif);
    if (suitable.empty()) return std::nullopt;
    Cast cast{.Played = chance.OneOf(suitable)};
    if (cast.Played->Drop && cast.Played->Drop->FirstLevel > number) return std::nullopt;
    for (const Motif::Role& role : cast.Played->Roles) {
        std::vector<const Piece*> known;
        for (const Piece* piece : role.Players)
            if (piece->FirstLevel <= number &&
                (piece->Colors > 0 || std::ranges::find(cast.Players, piece) == cast.Players.end()))
                known.push_back(piece);
        if (known.empty()) return std::nullopt;
        const bool isForWanted = std::ranges::find(known, wanted) != known.end();
        cast.Players.push_back(isForWanted ? wanted : chance.OneOf(known));
    }
    return cast;
}

bool Schedule::IsTaken(int number, const std::string& name) const
{
    if (refused.contains({number, name})) return true;
    auto end = levels.upper_bound(number + Apart);
    for (auto level = levels.lower_bound(number - Apart); level != end; ++level)
        if (level->second.Name == name && level->first != number) return true;
    return false;
}

int Schedule::CountInLand(game::LevelRange land, const Piece* piece, int except) const
{
    int count = 0;
    for (auto level = levels.lower_bound(land.First); level != levels.end() && level->first <= land.Last; ++level)
        count += level->first != except && level->second.Pieces.contains(piece);
    return count;
}

double Schedule::Suits(int number, const Cast& cast, const Entry& entry) const
{
    double worth = 0;
    for (const Piece* piece : entry.Pieces) {
        const int count = CountInLand(LandOf(number), piece, number);
        worth += count == 0 ? 4 : -0.5 * count;
        const int age = number - piece->FirstLevel;
        if (age < Newness && age % 2 == 0) worth += 5;
    }
    for (int distance = 1; distance <= MotifRests; ++distance)
        for (int other : {number - distance, number + distance}) {
            auto level = levels.find(other);
            if (level == levels.end()) continue;
            if (level->second.Motif == cast.Played->Name) worth -= 0.8 * (MotifRests + 1 - distance);
            if (distance > 3) continue;
            for (const Piece* piece : entry.Pieces)
                if (level->second.Pieces.contains(piece)) worth -= distance == 1 ? 4 : 1;
        }
    return worth;
}

std::optional<Cast> Schedule::Choose(int number, const Piece* wanted)
{
    Chance chance(seed * 2654435761u + unsigned(number) * 40503u + unsigned(choices[number]++) * 977u);
    std::optional<Cast> best;
    Entry chosen;
    double most = 0;
    for (int draw = 0; draw < Draws; ++draw) {
        std::optional<Cast> cast = DrawCast(number, wanted, chance);
        if (!cast || IsTaken(number, cast->Name())) continue;
        Entry entry{cast->Name(), cast->Played->Name, {}};
        for (const Piece* piece : cast->Players)
            if (FindPiece(piece->Type)) entry.Pieces.insert(piece);
        if (cast->Played->Drop) entry.Pieces.insert(cast->Played->Drop);
        const double worth = Suits(number, *cast, entry) + 0.02 * chance.Draw(0, 100);
        if (best && worth <= most) continue;
        best = cast;
        chosen = std::move(entry);
        most = worth;
    }
    if (!best) return std::nullopt;
    auto old = levels.find(number);
    before[number] = old == levels.end() ? std::nullopt : std::optional(old->second);
    levels[number] = std::move(chosen);
    return best;
}

void Schedule::Refuse(int number)
{
    refused.insert({number, levels[number].Name});
    if (std::optional<Entry>& old = before[number])
        levels[number] = *old;
    else
        levels.erase(number);
}

std::map<int, const Piece*> Schedule::Replaceable(int from, int to, int turn) const
{
    std::map<int, const Piece*> replaceable;
    for (int first = from; first <= to; first = LandOf(first).Last + 1) {
        const game::LevelRange land = LandOf(first);
        // Those whose pieces are there without them, too.
        std::vector<int> spare;
        for (int number = std::max(from, land.First); number <= std::min(to, land.Last); ++number) {
            auto level = levels.find(number);
            if (level == levels.end() || !IsComposed(number)) continue;
            if (std::ranges::all_of(level->second.Pieces, [&, number = number](const Piece* piece) {
                    return CountInLand(land, piece, number) >= 1;
                }))
                spare.push_back(number);
        }
        for (const Piece& piece : Calendar()) {
            if (piece.FirstLevel >= land.First || CountInLand(land, &piece) > 0 || spare.empty()) continue;
            // Each time another: what is too easy for one may suit the next.
            const auto chosen = spare.begin() + long(std::size_t(7 * turn) % spare.size());
            replaceable[*chosen] = &piece;
            spare.erase(chosen);
        }
    }
    return replaceable;
}

}  // namespace compose
