#pragma once
#include "game/shell/screens/Screen.h"

namespace game {

/// Which place a row has in a ranking: a medal for the first three, a number for the others.
struct PlaceMark {
    /// At the screen's next place.
    static PlaceMark Add(Screen& screen, float size);
    /// From 1; 0 shows nothing. `row` is what it stands on: it shines like the medal, or is green for the player's own.
    void Show(int place, SpriteRenderer& row, bool isOwn) const;

    Ref<SpriteRenderer> MedalImage;
    Ref<TextRenderer> OrderNoText;
};

}  // namespace game
