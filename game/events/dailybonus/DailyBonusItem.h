#pragma once
#include "game/events/chests/opening/ZiboChestItem.h"
#include "game/shell/buttons/BaseButton.h"

namespace game {

/// One of the cards to choose from, face down until it is turned.
class DailyBonusItem : public Component {
public:
    static const Template Prefab;
    static constexpr float Size = 0.84f;
    /// Drawing order between the dialog and its cards.
    static constexpr int BehindCards = 9;

    Ref<ZiboChestItem> Card;
    Ref<EventBasedButton> Button;
    Ref<SpriteRenderer> CardGlow;
    Ref<ParticleSystem> ExplosionParticle;

    void SetContent(const Reward& reward);
    void EnableItem(bool on) { Button->CanBeClicked = on; }
    /// Shows what is on it, after `delay` seconds. `selected`: it is the player's.
    void Turn(float delay, bool selected);
    /// Asks to be taken.
    void PlayRareIdle();

private:
    void Celebrate();
    void Dim();
};

}  // namespace game
