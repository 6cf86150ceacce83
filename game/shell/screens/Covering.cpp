/*
 * Scales a picture to its camera's view on the first frame and again whenever the view changes.
 */
#include "game/shell/screens/Covering.h"

#include <algorithm>

#include "game/shell/cameras/CameraHelper.h"

namespace game {

void Covering::FirstFrame()
{
    Fit();
    CameraHelper::ViewChanged.Listen(*this, &Covering::Fit);
}

void Covering::Fit()
{
    Vec2 size = GetObject().Get<SpriteRenderer>()->DrawnSize();
    // Without a camera or a drawn size the scale stays as it is, which also keeps the divisions
    // below from zero.
    if (!camera || size.x <= 0 || size.y <= 0) return;
    constexpr float Spare = 0.5f;  // units, for a view that trembles
    float height = 2 * camera->orthographicSize, width = height * camera->Aspect() + Spare;
    height += Spare;
    // The larger ratio covers both sides: with 2 for the width and 3 for the height, 3 is taken
    // and the width overlaps.
    GetObject().SetLocalScale(onlyWidth ? width / size.x : std::max(width / size.x, height / size.y));
}

}  // namespace game
