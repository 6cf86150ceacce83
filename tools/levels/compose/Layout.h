#pragma once
#include "tools/levels/compose/Cast.h"
#include "tools/levels/compose/Draft.h"
#include "tools/levels/compose/Outline.h"

namespace compose {

/// What makes a level harder, step by step: from three colours to four, then it grows, then its locks and collectors
/// get stronger, then a fifth colour joins.
struct Hardness {
    static constexpr int Least = -1, Usual = 2, Most = 7;

    int Step = Usual;

    /// How often what may repeat in a motif stands there.
    int Size() const { return Step > 3 ? 3 : Step < 0 ? 0 : Step; }
    int Strength() const { return Step > 5 ? 2 : Step > 3 ? Step - 3 : 0; }
    int Colors() const { return Step == Most ? 5 : Step == Least ? 3 : 4; }
};

/// Puts the motif into an outline.
Draft LayOut(const Cast& cast, int number, Hardness hardness, Chance& chance);

}  // namespace compose
