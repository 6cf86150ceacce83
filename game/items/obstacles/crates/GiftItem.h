#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

class SnowParticlePlayer;

/// A box that stays where it is, until the first hit unwraps the snow globe in it: that one falls.
class GiftItem : public LayeredItem {
public:
    Ref<SnowParticlePlayer> Snow;  ///< set by the template

    bool CanFall() const override { return LayerCount == 1; }
    void OnFallEnded() override;
    void PlayWrongMove() override;
    void ChangeSorting(Sorting sorting) override;

protected:
    void DecreaseLayerCount() override;

private:
    void ShakeSnow();

    Tween bounce;
};

}  // namespace game
