/*
 * Takes one picture of the scenery with a second camera set like the master one, shows it as a
 * sprite, then destroys the tagged objects and itself.
 */
#include "game/shell/cameras/Photographer.h"

#include "engine/device/Device.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

namespace game {

void Photographer::TakeShot()
{
    Vec2 pixels = Device::RenderSize();
    auto image = RenderImage::Create(int(pixels.x), int(pixels.y));
    SelfCamera->GetObject().SetPosition(MasterCamera->GetObject().Position());
    SelfCamera->orthographicSize = MasterCamera->orthographicSize;
    SelfCamera->layers = Layer1;
    SelfCamera->target = image;
    SelfCamera->Shoot();
    SelfCamera->GetObject().SetActive(false);
    SelfCamera->target = nullptr;
    BackgroundDisplayer->sprite = image->AsSprite();
    // The view is twice `orthographicSize` high; at size 5 and 1000 pixels the scale is 10 *
    // PixelsPerUnit / 1000, so that the picture fills it.
    BackgroundDisplayer->GetObject().SetLocalScale(2 * MasterCamera->orthographicSize * PixelsPerUnit / pixels.y);
    BackgroundDisplayer->GetObject().SetActive(true);
    MasterCamera->clears = true;
    World::Instance().VisitActive([](Object& object) {
        if (object.Tag() == ToBePhotographed) object.Destroy();
    });
    GetObject().Destroy();
}

}  // namespace game
