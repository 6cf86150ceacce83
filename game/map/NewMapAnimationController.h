#pragma once
#include <functional>

#include "engine/scene/Component.h"
#include "game/map/steps/MapSteps.h"

namespace game {

/// Brings the map up to date with the last level, one step after another. Touches wait until it is done.
class NewMapAnimationController : public Component {
public:
    /// While set no flow starts: the map isn't shown yet.
    bool ShouldWaitForMapManager = true;
    /// At the end of every flow.
    std::function<void()> OnAnimationCompleted;

    bool AnimationFlowInProgress() const { return inProgress; }
    void StartAnimationFlow();
    /// The player has come back to a map that was shown before.
    void StartAnimationFlowOnFocusIn();

    void Update() override;
    void Destroyed() override { Hurry(false); }

private:
    static void Hurry(bool on);
    static MapFlow ChooseFlow(bool focusedIn);
    Routine Run(bool focusedIn);
    Routine Show(std::vector<MapAnimation*> steps);

    bool inProgress = false;
};

}  // namespace game
