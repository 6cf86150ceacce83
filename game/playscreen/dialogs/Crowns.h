#pragma once
#include "game/shell/screens/Screen.h"

namespace game {

/// Shows so many of a row of crowns, and no row while there are none.
inline void ShowCrowns(Object& row, int count)
{
    int place = 0;
    for (Object* crown : row.Children())
        crown->SetActive(place++ < count);
    row.SetActive(count > 0);
    row.Get<Stack>()->Arrange();
}

/// A row for the crowns that a player has won one after another.
inline Object& AddCrowns(Screen& page, int count = 0)
{
    constexpr int Most = 3;
    Screen row = page.Row(0.1f);
    for (int i = 0; i < Most; ++i)
        row.Picture("map/crown");
    ShowCrowns(row.GetObject(), count);
    return row.GetObject();
}

}  // namespace game
