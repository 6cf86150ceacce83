/*
 * Adds a picture of rays and starts a repeating turn of -360 degrees, relative and linear so that
 * no repeat shows a jump or a change of speed.
 */
#include "game/shell/screens/Rays.h"

#include "engine/tween/Tween.h"

namespace game {

SpriteRenderer& AddRays(Screen& screen, float size, Color color, float secondsForATurn)
{
    auto& rays = screen.Picture("effects/sun_rays", {size, size});
    rays.color = color;
    Tween::Rotate(rays.GetObject(), -360, secondsForATurn)
        .SetRelative()
        .SetEase(Ease::Linear)
        .SetLoops(-1, Loop::Incremental);
    rays.decorates = true;
    return rays;
}

}  // namespace game
