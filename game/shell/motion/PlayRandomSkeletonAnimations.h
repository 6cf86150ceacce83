#pragma once
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "game/Prelude.h"

namespace game {

/// When the animator beside it has played a clip to its end, plays another one, drawn by weight.
class PlayRandomSkeletonAnimations : public Component {
public:
    std::vector<std::string> AnimationNames;
    /// One for each name.
    std::vector<int> AnimationWeights;

    void Enabled() override;

private:
    Routine PlayOn();
    const std::string& Draw() const;
};

}  // namespace game
