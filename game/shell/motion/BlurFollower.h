#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// A ghost that trails its target by some frames.
class BlurFollower : public Component {
public:
    int DelayInFrames = 1;
    Ref<SpriteRenderer> TargetSpriteRenderer, GhostSpriteRenderer;

    void Created() override;
    void Update() override;

private:
    struct Pose {
        Vec3 position, scale;
        float rotation;
    };
    std::vector<Pose> poses;
    std::size_t next = 0;
};

}  // namespace game
