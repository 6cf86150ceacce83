#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "game/board/look/Sorting.h"

namespace game {

/// Flakes that sink in a snow globe after it was shaken.
class SnowParticlePlayer : public Component {
public:
    SpriteRef Reference;  ///< how a flake looks
    int Count = 0;
    float Radius = 0.5f, InnerRadius = 0;  ///< of the globe

    void Init();
    void Shake();
    void UpdateSorting(Sorting sorting);
    void Update() override;

private:
    struct SnowParticle {
        Ref<SpriteRenderer> Content;
        float Fall = 0;  // its speed upwards, in thousandths of a unit a step
        float Sway = 1;  // how far it swings
        float Phase = 0, PhaseStep = 1;
        bool Active = false;
    };
    void Reset();
    void Move();

    std::vector<SnowParticle> particles;
};

}  // namespace game
