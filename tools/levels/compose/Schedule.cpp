/*
 * Decides which motif and pieces each level gets, by drawing many casts at random and keeping the
 * one that suits its surroundings best. `Choose` enters its pick in `levels` at once, so that
 * later choices take it into account, and saves the former entry in `before`; `Refuse` undoes that
 * and remembers the failure. `Keep` and `Recall` enter levels without touching `before`, which is
 * how `IsSpare` tells them from chosen ones.
 */
#include "tools/levels/compose/Schedule.h"

#include <algorithm>
#include <cstdlib>

namespace compose {

namespace {

constexpr int Draws = 150;
/// Levels after its first one in which a new piece is shown in simple pictures.
constexpr int Newness = 16;
/// Of the pictures that a level could show, those that come before one returns.
constexpr double Others = 0.75;
/// What couldn't be made for one level is hardly ever right for another.
constexpr double FailureCosts = 8;
/// A theme that can't be tuned so often is left out.
constexpr int ThemeChoices = 8;

}  // namespace

const Piece* ThemeOf(int number)
{
    const Piece* theme = nullptr;
    for (const Piece& piece : Calendar())
        if (piece.FirstLevel >= LandOf(number).First && piece.FirstLevel <= number) theme = &piece;
    // A piece that starts at level 41 is the theme of 41, 43, 45, 49, 53 and so on: at age 2 once,
    // otherwise at multiples of 4.
    const int age = theme ? number - theme->FirstLevel : 0;
    return age == 2 || age % 4 == 0 ? theme : nullptr;
}

int PicturesRest(const std::vector<Motif>& motifs, int number)
{
    // Motifs that share a drawing count once. With 21 drawings known, 15 levels must pass, so some
    // are free at any time.
    std::set<std::string_view> drawings;
    for (const Motif& motif : motifs)
        if (motif.FirstLevel() <= number) drawings.insert(motif.Drawing);
    return int(Others * double(drawings.size()));
}

void Schedule::Keep(int number, const game::LevelMetaData& level)
{
    const std::string name = level.Name.substr(0, level.Name.find(':'));
    // If the motif no longer exists, its name serves as the drawing, so levels of that name still
    // count as the same picture.
    const auto motif = std::ranges::find(motifs, name, &Motif::Name);
    levels[number] = {level.Name, motif == motifs.end() ? name : motif->Drawing, PiecesIn(level)};
}

// Fills the roles in order, so a player stands at the same place as its role. A piece without
// colours can play only one of them, a coloured one several. If a role finds nobody, there is no
// cast.
std::optional<Cast> Schedule::DrawCast(const Motif& motif, int number, const Piece* wanted, Chance& chance) const
{
    Cast cast{.Played = &motif};
    for (const Motif::Role& role : cast.Played->Roles) {
        std::vector<const Piece*> known;
        for (const Piece* piece : role.Players)
            if (piece->FirstLevel <= number &&
                (piece->Colors > 0 || std::ranges::find(cast.Players, piece) == cast.Players.end()))
                known.push_back(piece);
        if (known.empty()) return std::nullopt;
        // The wanted piece takes each role it can still play; chance fills the others.
        const bool isForWanted = std::ranges::find(known, wanted) != known.end();
        cast.Players.push_back(isForWanted ? wanted : chance.OneOf(known));
    }
    return cast;
}

bool Schedule::IsTaken(int number, const std::string& name) const
{
    if (refused.contains({number, name})) return true;
    // Both ends are included: for level 500 a name is taken if it stands anywhere from 300 to 700,
    // except at 500 itself.
    auto end = levels.upper_bound(number + Apart);
    for (auto level = levels.lower_bound(number - Apart); level != end; ++level)
        if (level->second.Name == name && level->first != number) return true;
    // One that may get its old entry back.
    const auto last = before.upper_bound(number + Apart);
    return std::any_of(before.lower_bound(number - Apart), last,
                       [&](const auto& old) { return old.second && old.second->Name == name && old.first != number; });
}

int Schedule::CountInLand(game::LevelRange land, const Piece* piece, int except) const
{
    int count = 0;
    for (auto level = levels.lower_bound(land.First); level != levels.end() && level->first <= land.Last; ++level)
        count += level->first != except && level->second.Pieces.contains(piece);
    return count;
}

// Higher is better, and the result may be negative. Both sides are searched, since later levels
// may be settled already.
double Schedule::Suits(int number, const Entry& entry, std::size_t roles, int rest) const
{
    double worth = 0;
    for (const Piece* piece : entry.Pieces) {
        const int count = CountInLand(LandOf(number), piece, number);
        // A piece new to the land brings 4; one already in six other levels costs 3.
        worth += count == 0 ? 4 : -0.5 * count;
        if (number < piece->FirstLevel + Newness) worth -= 2 * double(roles);
    }
    for (int distance = 1; distance <= rest; ++distance)
        for (int other : {number - distance, number + distance}) {
            auto level = levels.find(other);
            if (level == levels.end()) continue;
            // With a rest of 15, the same drawing costs 26 three levels away and still 10 at
            // fifteen.
            if (level->second.Drawing == entry.Drawing) worth -= 10 + 20. * (rest - distance) / rest;
            if (distance > 3) continue;
            for (const Piece* piece : entry.Pieces)
                if (level->second.Pieces.contains(piece)) worth -= distance == 1 ? 4 : 1;
        }
    return worth;
}

Schedule::Entry Schedule::EntryOf(const Cast& cast)
{
    Entry entry{cast.Name(), cast.Played->Drawing, {}};
    for (const Piece* piece : cast.Players)
        if (FindPiece(piece->Type)) entry.Pieces.insert(piece);
    if (cast.Played->Drop) entry.Pieces.insert(cast.Played->Drop);
    return entry;
}

std::optional<Cast> Schedule::Recall(int number, const std::string& name)
{
    // A name can't be taken apart into its cast, so casts are drawn until one bears it, up to 3000
    // for a motif whose name fits. The seed is the level's number alone, which makes the search
    // repeatable.
    Chance chance{unsigned(number)};
    for (const Motif& motif : motifs)
        for (int draw = 0; name.starts_with(motif.Name + ":") && draw < 20 * Draws; ++draw)
            if (auto cast = DrawCast(motif, number, nullptr, chance); cast && cast->Name() == name) {
                levels[number] = EntryOf(*cast);
                return cast;
            }
    return std::nullopt;
}

std::optional<Cast> Schedule::Choose(int number, const Piece* wanted)
{
    // Counts the calls for this level. It goes into the seed, so another try draws other casts,
    // and after eight of them the theme is given up, though not a piece the caller asked for.
    const int choice = choices[number]++, rest = PicturesRest(motifs, number);
    if (!wanted && choice < ThemeChoices) wanted = ThemeOf(number);
    std::vector<const Motif*> suitable;
    for (const Motif& motif : motifs)
        if (motif.FirstLevel() <= number && (!wanted || motif.CanShow(wanted))) suitable.push_back(&motif);
    if (suitable.empty()) return std::nullopt;
    Chance chance(seed * 2654435761u + unsigned(number) * 40503u + unsigned(choice) * 977u);
    std::optional<Cast> best;
    Entry chosen;
    double most = 0;
    for (int draw = 0; draw < Draws; ++draw) {
        std::optional<Cast> cast = DrawCast(*chance.OneOf(suitable), number, wanted, chance);
        if (!cast || IsTaken(number, cast->Name())) continue;
        Entry entry = EntryOf(*cast);
        const auto failed = failures.find(entry.Name);
        // Chance adds at most 2, enough to decide between near equals. A name that failed twice,
        // at whatever level, loses 16.
        const double worth = Suits(number, entry, cast->Players.size(), rest) + 0.02 * chance.Draw(0, 100) -
                             (failed == failures.end() ? 0 : FailureCosts * failed->second);
        if (best && worth <= most) continue;
        best = cast;
        chosen = std::move(entry);
        most = worth;
    }
    if (!best) return std::nullopt;
    // This must come before the new entry is written. An empty optional records that the level had
    // none.
    auto old = levels.find(number);
    before[number] = old == levels.end() ? std::nullopt : std::optional(old->second);
    levels[number] = std::move(chosen);
    return best;
}

// To be called after `Choose` for the same level. The name has to be read before the old entry
// replaces it.
void Schedule::Refuse(int number)
{
    refused.insert({number, levels[number].Name});
    ++failures[levels[number].Name];
    if (std::optional<Entry>& old = before[number])
        levels[number] = *old;
    else
        levels.erase(number);
}

bool Schedule::IsSpare(int number) const
{
    const auto level = levels.find(number);
    return level != levels.end() && before.contains(number) &&
           std::ranges::all_of(level->second.Pieces,
                               [&](const Piece* piece) { return CountInLand(LandOf(number), piece, number) > 0; });
}

std::map<int, const Piece*> Schedule::Replaceable(int from, int to, int turn) const
{
    std::map<int, const Piece*> replaceable;
    // Steps from land to land; the first and the last may be covered only in part.
    for (int first = from; first <= to; first = LandOf(first).Last + 1) {
        const game::LevelRange land = LandOf(first);
        std::vector<int> spare;
        for (int number = std::max(from, land.First); number <= std::min(to, land.Last); ++number)
            if (IsSpare(number) && !ThemeOf(number)) spare.push_back(number);
        for (const Piece& piece : Calendar()) {
            if (piece.FirstLevel >= land.First || CountInLand(land, &piece) > 0 || spare.empty()) continue;
            // Each time another: what is too easy for one may suit the next.
            const auto chosen = spare.begin() + long(std::size_t(7 * turn) % spare.size());
            replaceable[*chosen] = &piece;
            // A level can take on only one lacking piece. With turn 3 and ten spare levels, 21 %
            // 10 picks the second; with nine left, 21 % 9 picks the fourth.
            spare.erase(chosen);
        }
    }
    return replaceable;
}

}  // namespace compose
