#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "tools/levels/compose/Cast.h"
#include "tools/levels/compose/Curve.h"
#include "tools/levels/compose/Outline.h"

namespace compose {

/// The piece that a land introduces is in every fourth of its levels from then on. Null for the others.
const Piece* ThemeOf(int number);
/// So many levels pass before a picture comes back, whichever pieces play it: most others are shown first.
int PicturesRest(const std::vector<Motif>& motifs, int number);

/// Which level is about what. No two near each other have the same picture, each land has a theme, and every older
/// piece comes back in it.
class Schedule {
public:
    /// Levels between two that share motif and pieces.
    static constexpr int Apart = 200;

    Schedule(const std::vector<Motif>& motifs, unsigned seed) : motifs(motifs), seed(seed) {}

    /// A level that stays as it is.
    void Keep(int number, const game::LevelMetaData& level);
    /// What the level was about, if it still can be.
    std::optional<Cast> Recall(int number, const std::string& name);
    /// What suits the level best beside all others, with that piece if one is given. Nothing when no motif is left.
    std::optional<Cast> Choose(int number, const Piece* wanted = nullptr);
    /// It couldn't be made from that: it won't get it again, and what it was about before holds again.
    void Refuse(int number);
    bool Has(int number) const { return levels.contains(number); }
    /// It wasn't kept as it was, and its land has all its pieces without it, too.
    bool IsSpare(int number) const;
    /// Levels that could be about what their land lacks, and what that is. Others with each turn.
    std::map<int, const Piece*> Replaceable(int from, int to, int turn) const;

private:
    struct Entry {
        std::string Name, Drawing;
        std::set<const Piece*> Pieces;
    };

    std::optional<Cast> DrawCast(const Motif& motif, int number, const Piece* wanted, Chance& chance) const;
    static Entry EntryOf(const Cast& cast);
    bool IsTaken(int number, const std::string& name) const;
    double Suits(int number, const Entry& entry, std::size_t roles, int rest) const;
    int CountInLand(game::LevelRange land, const Piece* piece, int except = 0) const;

    const std::vector<Motif>& motifs;
    unsigned seed;
    std::map<int, Entry> levels;
    std::map<int, std::optional<Entry>> before;     // by level: until its new entry has proved itself
    std::set<std::pair<int, std::string>> refused;  // by level
    std::map<std::string, int> failures;            // by name, wherever it was tried
    std::map<int, int> choices;                     // made so far for each level
};

}  // namespace compose
