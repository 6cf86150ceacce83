#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"
#include "game/board/level/Goal.h"

namespace game {

/// One goal in the panel: its icon with the count still needed, or a check mark once it is met.
class TopPanelGoalUI : public Component {
public:
    void Init(const Goal& goal, bool shouldScaleDown);
    /// The check mark waits for the flights that are still on their way, and for a count that may grow.
    void UpdateGoalCount(int count, int flightsHere, bool mayGrow);
    /// Something has arrived.
    void PlayGoalCollectHit();

    /// The scale that a picture must have to look like the icon.
    float IconScale() const;

    Ref<SpriteRenderer> GoalImage;
    Ref<Object> CheckImage;
    Ref<TextRenderer> CountText;
    Ref<ParticleSystem> CheckParticle, RingParticle, StarParticle;

private:
    Routine PlayGoalCheckAnimation();

    float checkScale = 1, imageScale = 1;
    int flights = 0;
    bool isChecked = false;
    int hitsInARow = 0;
    double lastHit = -1;
    Tween hit;
};

}  // namespace game
