/*
 * Finds the main camera and converts between world, viewport and screen. Enabling and disabling
 * keep the roster that `Main` searches, and the screen conversions build on the viewport ones.
 */
#include "engine/drawing/Camera.h"

#include "engine/device/Device.h"
#include "engine/scene/Object.h"

namespace engine {

void Camera::Enabled()
{
    Roster<Camera>::Enter(*this);
}

void Camera::Disabled()
{
    Roster<Camera>::Leave(*this);
}

Camera* Camera::Main()
{
    Camera* main = nullptr;
    // With equal depths the earlier one in the roster stays, because only a lower depth replaces
    // it.
    for (Camera* camera : Roster<Camera>::All())
        if (!camera->target && (!main || camera->depth < main->depth)) main = camera;
    return main;
}

float Camera::Aspect() const
{
    Vec2 size = target ? target->PixelSize() : Device::ScreenSize();
    // An empty size counts as square, which avoids dividing by zero.
    return size.x > 0 && size.y > 0 ? size.x / size.y : 1;
}

Vec3 Camera::ViewportToWorld(Vec2 viewport) const
{
    // From 0..1 to -1..1, then to world units: with size 5 and aspect 2, (1, 0.5) is (10, 0)
    // before the object's placement.
    return GetObject().WorldPoint(
        {(viewport.x * 2 - 1) * orthographicSize * Aspect(), (viewport.y * 2 - 1) * orthographicSize});
}

Vec2 Camera::WorldToViewport(Vec3 world) const
{
    Vec3 local = GetObject().LocalPoint(world);
    return {local.x / (orthographicSize * Aspect()) / 2 + 0.5f, local.y / orthographicSize / 2 + 0.5f};
}

Vec3 Camera::ScreenToWorld(Vec2 pixels) const
{
    Vec2 size = Device::ScreenSize();
    // Pixels count downwards and the viewport upwards, so y is turned over.
    return ViewportToWorld({pixels.x / size.x, 1 - pixels.y / size.y});
}

Vec2 Camera::WorldToScreen(Vec3 world) const
{
    Vec2 size = Device::ScreenSize(), viewport = WorldToViewport(world);
    return {viewport.x * size.x, (1 - viewport.y) * size.y};
}

}  // namespace engine
