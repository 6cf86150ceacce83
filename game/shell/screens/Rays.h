#pragma once
#include "game/shell/screens/Screen.h"

namespace game {

constexpr Color RaysColor = Color::Rgb(0xFFD23E).WithAlpha(0.5f);

/// Light that turns slowly behind something to be glad of, as the screen's next part: `AddRays(page.At(0, 1), 6)`.
SpriteRenderer& AddRays(Screen& screen, float size, Color color = RaysColor, float secondsForATurn = 40);

}  // namespace game
