#pragma once
#include <array>

#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "game/events/timers/Countdown.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// What one number of crowns brings, as a row of the dialog.
class CrownRushInfoDialogStage : public Component {
public:
    Ref<Object> Crown;
    /// Shown when the player has got here.
    Ref<SpriteRenderer> Highlight;

    void SetStatus(bool selected, bool fade);
    void BounceCrown();
};

/// What the crowns of crown rush bring, and how many the player has. New ones are celebrated.
class CrownRushInfoDialog : public SimpleDialog {
public:
    static const Template Prefab;

    Ref<Countdown> TimeLeft;
    std::array<Ref<CrownRushInfoDialogStage>, 3> Stages;
    /// Climbs to the player's stage, and the bar with it.
    Ref<Object> Handle;
    Ref<SpriteRenderer> Bar;
    Ref<ParticleSystem> CrownParticles;

    void DialogCreated() override;
    void PlayedIn() override;

private:
    void SetStage(int current, int next);
    void SelectStage(int stage, bool fade);
    void MoveHandle(float y);
    Routine Climb();

    int currentStage = 0, nextStage = 0;
};

}  // namespace game
