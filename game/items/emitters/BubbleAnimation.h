#pragma once
#include "engine/scene/Template.h"
#include "game/board/grid/Cell.h"
#include "game/items/mechanics/sending/Delivery.h"

namespace game {

/// A bubble on its way from a fish to its cell. Pooled.
class BubbleAnimation : public Delivery {
public:
    /// When it has left the fish.
    static constexpr float AnimationDelay = 0.15f;

    /// The cell has been reserved.
    void Fly(Attempt& attempt, const Cell& from, Cell& to, bool toTheLeft);

    // Set by the template.
    Ref<Object> Tilt;    ///< lies back at first, and with it what it holds
    Ref<Object> Bubble;  ///< the picture, wobbling
    const Template* LandingEffect = nullptr;
};

/// One that soap foams off. Pooled.
class SoapBubbleAnimation : public Delivery {
public:
    void Fly(Attempt& attempt, Vec3 from, Cell& to);
};

}  // namespace game
