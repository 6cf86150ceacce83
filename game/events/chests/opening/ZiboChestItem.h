#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/events/rewards/Reward.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// A card with a reward from a chest. It comes out with its back to the player.
class ZiboChestItem : public Component {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> RewardSpriteRenderer;
    Ref<TextRenderer> CountText, TitleText;
    Ref<Object> BackFace, FrontFace;
    Ref<ParticleSystem> PlaceParticle, CounterHitParticle, CounterContinousParticle;

    void SetContent(const Reward& reward);
    /// Out of the chest, turned over on the way, and to its place beside the others.
    Sequence FlyTo(Vec3 localPlace);
    /// As if it had always been there.
    void PutAt(Vec3 localPlace);
    /// Beside `FlyTo`: as soon as it has landed, it counts up from nothing to what there is.
    Sequence PlayCountAnimation();
    void Turn(bool toFront);

private:
    void ShowCount(int count);

    Reward reward;
};

}  // namespace game
