#pragma once
#include "game/shell/screens/Screen.h"

namespace game {

/// The crowns that a player has won in a row, or nothing.
inline void AddCrowns(Screen& page, int count)
{
    if (count <= 0) return;
    Screen crowns = page.Row(0.1f);
    for (int i = 0; i < count; ++i)
        crowns.Picture("map/crown");
}

}  // namespace game
