/*
 * Records where a part stands on another object and how large it is beside it, then restores both
 * whenever the view changes.
 */
#include "game/shell/screens/Attached.h"

#include "game/shell/cameras/CameraHelper.h"

namespace game {

void Attached::To(Object& other, Object& part)
{
    auto& attached = part.Add<Attached>();
    attached.other = other;
    attached.place = other.LocalPoint(part.Position());
    // A part scaled 2 on an object of world scale 4 keeps 0.5; when that object grows to 6, Follow
    // makes it 3.
    attached.scale = part.LocalScale() / other.WorldScale().x;
    CameraHelper::ViewChanged.Listen(attached, &Attached::Follow);
}

void Attached::Follow()
{
    if (!other) return;
    GetObject().SetPosition(other->WorldPoint(place));
    GetObject().SetLocalScale(scale * other->WorldScale().x);
}

}  // namespace game
