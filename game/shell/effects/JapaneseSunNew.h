#pragma once
#include "engine/drawing/MeshRenderer.h"
#include "game/Prelude.h"

namespace game {

/// A ring of light rays around its object, below a child named "Container". Turn the object to turn them.
class JapaneseSunNew : public Component {
public:
    int Count = 5;
    /// From the middle to where each ray begins.
    float Radius = 0;
    /// Moves the rays along the ring without turning them, in degrees.
    int RotationOffset = 0;
    Layer RaySortingLayer = Layer::Default;
    int RaySortingOrder = 0;

    /// Triangles with a colour that changes outwards, or pictures.
    bool UseMesh = true;
    /// The opening in degrees.
    float RayAngle = 10;
    float RayLength = 5;
    /// The part of the length at which the middle colour is reached.
    float MidPos = 0.5f;
    Color RayColorInner, RayColorMid, RayColorOuter;
    /// Adds light to what is behind, from 0 (covers) to 1.
    float Additive = 0;

    SpriteRef Sprite;
    Color TintColor;

    /// Builds the rays anew from the fields.
    void UpdateRays();
    void Created() override { UpdateRays(); }

private:
    void ShapeRay(MeshRenderer& ray) const;
};

}  // namespace game
