#pragma once
#include "game/Prelude.h"

namespace game {

/// What lies over the screen behind a dialog: black with a breath of blue, or warm colours turn to mud.
constexpr Color Veil = Color::Rgb(0x060A26);

}  // namespace game
