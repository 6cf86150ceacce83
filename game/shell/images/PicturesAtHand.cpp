#include "game/shell/images/PicturesAtHand.h"

#include "engine/core/Clock.h"
#include "engine/drawing/Sprite.h"

namespace game {

void PicturesAtHand::Update()
{
    constexpr double Often = 0.5;  // pictures that nobody asks for may go after a second
    if (Clock::RealTime() < next) return;
    next = Clock::RealTime() + Often;
    Sprites::AreReady(GetObject());
}

}  // namespace game
