/*
 * Puts an object at a fraction of the camera's view plus an offset, and does so again whenever
 * that view changes.
 */
#include "game/shell/screens/Anchored.h"

#include "game/shell/cameras/CameraHelper.h"

namespace game {

void Anchored::FirstFrame()
{
    Place();
    CameraHelper::ViewChanged.Listen(*this, &Anchored::Place);
}

void Anchored::Place()
{
    Vec3 center = CameraHelper::Center;
    // With edge.x at 1 and a view 8 wide, x is the centre plus 4 plus the offset; z is kept.
    GetObject().SetPosition({center.x + (edge.x - 0.5f) * CameraHelper::Width + offset.x,
                             center.y + (edge.y - 0.5f) * CameraHelper::Height + offset.y, GetObject().Position().z});
}

}  // namespace game
