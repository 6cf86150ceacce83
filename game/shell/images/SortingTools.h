#pragma once
#include "engine/drawing/Renderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

struct SortingTools {
    /// Everything below the target, what is switched off included, moves to the layer and up by `order`.
    static void IncreaseSortingLayer(Object& target, Layer layer, int order)
    {
        for (Renderer* renderer : target.GetAll<Renderer>())
            renderer->SetOrder(layer, renderer->order + order);
    }
    static void ChangeContainerSorting(Object& container, Layer layer, int order, float z)
    {
        Vec3 place = container.LocalPosition();
        container.SetLocalPosition({place.x, place.y, z});
        IncreaseSortingLayer(container, layer, order);
    }
};

}  // namespace game
