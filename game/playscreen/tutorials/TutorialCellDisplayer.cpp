/*
 * Cuts a rectangle out of the guide's dark with a mask and lays a shade on those corners where the
 * lit area really ends. Windows of adjoining cells thus meet without a seam.
 */
#include "game/playscreen/tutorials/TutorialCellDisplayer.h"

#include "engine/drawing/Mask.h"

namespace game {

TutorialCellDisplayer& TutorialCellDisplayer::Open(Guide& guide, Rect area, Neighbours lit, float border,
                                                   float roundness)
{
    // The border is added only where no lit neighbour follows. A cell from x 2 to 3 with a lit one
    // on its left and a border of 0.2 opens from 2 to 3.2.
    const float left = area.x - (lit.Left ? 0 : border), right = area.x + area.width + (lit.Right ? 0 : border);
    const float bottom = area.y - (lit.Below ? 0 : border), top = area.y + area.height + (lit.Above ? 0 : border);

    Object& object = Object::Create("Window", &guide.GetObject());
    object.SetPosition({});
    auto& window = object.Add<TutorialCellDisplayer>();
    auto& mask = object.Add<Mask>();
    mask.layer = Layer::Dialogs;
    mask.lowestOrder = mask.highestOrder = Guide::DarkOrder;
    mask.area = {left, bottom, right - left, top - bottom};

    struct Corner {
        bool isInside;
        Vec2 place;
        float degrees;
    };
    for (const Corner& corner :
         {Corner{lit.Left || lit.Above, {left, top}, 0}, Corner{lit.Left || lit.Below, {left, bottom}, 90},
          Corner{lit.Right || lit.Below, {right, bottom}, 180}, Corner{lit.Right || lit.Above, {right, top}, 270}}) {
        // A lit neighbour on either side of a corner carries the edge straight on. Of two cells in
        // a row, the left one rounds only its two left corners.
        if (corner.isInside) continue;
        Object& shade = Object::Create("Corner", &object);
        shade.SetLocalPosition(corner.place);
        shade.SetLocalRotation(corner.degrees);
        shade.SetLocalScale(roundness);
        guide.AddShade(shade.Add<SpriteRenderer>(Sprites::Get("effects/light_corner")));
    }
    return window;
}

}  // namespace game
