#pragma once
#include <array>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

class MorvexTopPanel;

/// Sweeps across the screen with the goals before the first move. A tap sends it away.
class GoalsBannerDialog : public SimpleDialog, public IGoalsBanner {
public:
    static const Template Prefab;
    /// The one on the screen, or null.
    static inline Ref<GoalsBannerDialog> Instance;

    void PrepareGoals(Level& level, std::function<void()> closed) override;
    void SkipAnimation();

    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    Tween PlayDialogOutAnimation() override;
    void OnDialogClosed() override;
    bool CanHandleBackButton() const override { return false; }
    bool CanCloseOnBlackPanelTouch() const override { return false; }

    struct Cell {
        Ref<Object> Place;
        Ref<SpriteRenderer> Icon;
        Ref<TextRenderer> Count;
    };
    std::array<Cell, 4> Goals;
    Ref<Object> Background, Plane;

private:
    /// From the banner to their places in the panel, one after the other.
    void FlyGoals();
    static MorvexTopPanel* Panel();

    int goalCount = 0;
    Tween bannerAnimation;
    bool skipRequested = false;
    std::function<void()> actionToExecute;
};

}  // namespace game
