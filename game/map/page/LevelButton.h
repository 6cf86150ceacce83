#pragma once
#include <array>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "game/Prelude.h"
#include "game/map/page/CrownDisplay.h"

namespace game {

/// Starts the next level. After a win it shows the last one until it is told to go on.
class LevelButton : public Component {
public:
    static const Template Prefab;

    Ref<TextRenderer> LevelButtonText;
    Ref<Animator> CurrentAnimator, CurrentCrownAnimator;
    Ref<ParticleSystem> CurrentParticle;
    /// Light behind the button when it shows a new level.
    Ref<SpriteRenderer> Flash;
    Ref<class CrownDisplay> CrownDisplay;

    void PrepareButton(int level) { levelNo = level; }
    // `force`: what is true now, not what was before the last level.
    void UpdateLevelButton(bool force);
    void UpdateLevelButtonText(bool force);
    void UpdateCrownStage(bool force);

    /// Moves on to the new level, with a burst and with the crown that was won.
    void PlayButtonAnimation();
    static bool IsCrownEventAvailable();

    virtual void OnLevelButtonClick();
    virtual std::string GetButtonText(int levelNo) const;

protected:
    int levelNo = 1;
};

/// Starts the next stage of the champions league.
class CLStageButton : public LevelButton {
public:
    static const Template Prefab;

    void OnLevelButtonClick() override;
    std::string GetButtonText(int levelNo) const override;
};

/// What the unlock animation sets off on its way.
class LevelButtonAnimationController : public Component {
public:
    std::array<Ref<ParticleSystem>, 2> CrownParticles;

    void StartParticles();
    void ChangeLevelText();
    void StartCrownParticles();
    /// By the name in the animation.
    void Receive(const std::string& event);

private:
    LevelButton& Button() const { return *GetObject().Get<LevelButton>(); }
};

}  // namespace game
