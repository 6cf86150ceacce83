#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// Parts of its object are hidden and come up suddenly: as long as it runs, their pictures are kept.
class PicturesAtHand : public Component {
public:
    void Update() override;

private:
    double next = 0;
};

}  // namespace game
