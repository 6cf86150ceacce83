#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/board/look/Sorting.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

/// The fizz in a bottle: bubbles that rise, faster and faster, grow and fade. It goes with its bottle.
class SodaParticlePlayer : public Component {
public:
    void Created() override;
    /// All bubbles begin anew.
    void Shake(MatchType color);
    void ChangeSorting(Sorting sorting);

private:
    Ref<ParticleSystem> bubbles;
};

}  // namespace game
