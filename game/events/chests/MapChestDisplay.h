#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/events/chests/ChestHelper.h"
#include "game/shell/screens/Screen.h"

namespace game {

enum class MapChestState { Initial, Collect, Open };

/// How a chest on the map looks: either it tells how far the player has come, or it is ready, glows and asks to be
/// opened.
class MapChestDisplay : public Component {
public:
    /// On an icon's object. `onClick` answers a tap.
    static MapChestDisplay& AddTo(Object& icon, ChestKind kind, std::function<void()> onClick);

    /// What is seen in each state.
    Ref<Object> CollectContainer, OpenContent;
    Ref<Object> Chest;
    Ref<SpriteRenderer> OuterGlow, FlashSprite;
    Ref<ParticleSystem> OpenParticle, HitParticle;

    MapChestState State() const { return currentState; }
    /// Nothing when it is in that state.
    void ChangeState(MapChestState state);
    /// Something has flown into it.
    void PlayHit();

private:
    void PlayGlowAnimation();
    void ResetOpenAnimations();

    MapChestState currentState = MapChestState::Initial;
};

}  // namespace game
