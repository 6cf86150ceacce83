#pragma once
#include <string>
#include <vector>

#include "tools/levels/compose/Motif.h"

namespace compose {

/// A motif with its roles given to pieces: what a level is about.
struct Cast {
    const Motif* Played = nullptr;
    std::vector<const Piece*> Players;  ///< one for each of its roles

    const Piece* PlayerOf(char role) const;
    /// Which of the level's colours the role has: the first coloured role 0, and so on. -1 for none.
    int ColorOf(char role) const;
    /// No other level nearby has it: "Cellar: crates, watermelons".
    std::string Name() const;
    /// The motif's, with the pieces in it.
    std::string Idea() const;
};

}  // namespace compose
