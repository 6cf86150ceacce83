#pragma once
#include "game/core/Hold.h"
#include "game/items/base/SpriteBasedItem.h"

namespace game {

/// A toy that nothing breaks: the player brings it down by clearing what lies below. Once it rests on the floor of its
/// column it is glad for a moment, and leaves for its goal.
class RescueItem : public SpriteBasedItem {
public:
    static constexpr ItemTraits ToyTraits{.Score = 2500,
                                          .Tappable = false,
                                          .HurtBySpecials = false,
                                          .HurtByBoosters = false,
                                          .HurtByHammer = false,
                                          .HurtByBlasters = false,
                                          .CastsShadow = true,
                                          .FliesToGoal = true,
                                          .DrawsFireworks = false};

    void AfterPoolInit() override;
    /// Fireworks clear the way below it, in each of its columns.
    void OnItemCreated(Level& level) override;
    void OnFallEnded() override;
    void PlayOnExplodeStartedAnimation() override {}
    void Update() override { TryLeave(); }

protected:
    /// Once it can be rescued.
    void TryLeave();
    virtual void Leave() { StartRoutine(Rescue()); }
    /// On the floor, with nothing lying over it.
    virtual bool CanBeRescued() const;
    /// From here until its cell explodes, which scores it and sends it on its way.
    virtual float SecondsToLeave() const { return 0.51f; }
    virtual Vec3 EffectOffset() const { return {}; }
    static bool IsFreeFloor(const Cell* cell);

private:
    Routine Rescue();

    bool isRescued = false;
};

}  // namespace game
