/*
 * Keeps the logo at fixed distances from the view's left and upper edges, choosing scale and
 * distances by aspect, in the first frame and whenever the view changes.
 */
#include "game/shell/loading/LoadingLogo.h"

#include "game/shell/cameras/CameraHelper.h"

namespace game {

void LoadingLogo::FirstFrame()
{
    Place();
    CameraHelper::ViewChanged.Listen(*this, &LoadingLogo::Place);
}

void LoadingLogo::Place()
{
    struct Corner {
        float scale, fromLeft, fromTop;
    };
    float height = 2 * CurrentCamera->orthographicSize, aspect = CurrentCamera->Aspect();
    Corner place{0.916f, 0.425f, 0.804f};
    if (aspect >= 0.75f)
        place = {0.76f, 0.3026f, 0.4452f};
    else if (double(aspect) >= 0.6666666)
        place = {0.916f, 0.325f, 0.504f};
    GetObject().SetLocalScale(place.scale);
    // Half the logo less half the view puts its left edge on the view's, then fromLeft moves it
    // inwards.
    GetObject().SetLocalPosition({place.fromLeft + (place.scale * Width - height * aspect) / 2,
                                  (height - place.scale * Height) / 2 - place.fromTop, 0});
}

}  // namespace game
