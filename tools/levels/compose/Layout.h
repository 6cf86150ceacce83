#pragma once
#include "tools/levels/compose/Draft.h"

namespace compose {

/// What a player would recognise a level by. Neighbours share none of it.
struct Look {
    int Cut = -1, Pattern = -1;
    game::ItemType Piece = game::ItemType::None;
};

struct Layout {
    Draft Level;
    Look Seen;
};

/// Lays out a level that doesn't look like the one before it. `attempt` counts the layouts that were thrown away.
Layout LayOut(int number, const Look& before, unsigned seed, int attempt);

}  // namespace compose
