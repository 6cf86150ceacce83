#pragma once
#include "engine/core/Vector.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// A title comes down from above and lands at its place, in 0.37 s.
void DropIn(Object& title, Vec3 place = {});

/// The flourish between the last goal and the finale.
class WinLogoAnimation : public Component {
public:
    static WinLogoAnimation& Add(Object& logo);

    Routine StartWinLogo();
    void SkipAnimation();

private:
    Routine GoAway();

    Ref<Object> light;
    Ref<ParticleSystem> stars;
};

}  // namespace game
