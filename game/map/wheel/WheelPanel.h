#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/map/hud/displays/CoinsOnTheWay.h"
#include "game/map/wheel/LuckyWheel.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// The lucky wheel. What it gives belongs to the player before it turns.
class WheelPanel : public SimpleDialog {
public:
    static const Template Prefab;

    Ref<Object> wheel, pointer, rewardWin, VideoButton;
    Ref<SpriteRenderer> RewardImage;
    Ref<TextRenderer> RewardText;
    Ref<SpriteButton> SpinButton, CloseButton;
    Ref<ParticleSystem> Burst;

    void OnClickSpin();
    /// For a video instead of coins.
    void OnClickWatch();
    /// Or has just stopped.
    bool IsRolling() const { return rolling; }

    void DialogCreated() override;
    void Update() override;
    /// Not while it turns.
    void Close() override;

private:
    void ShowButtons();
    static Routine SellSpin(Ref<WheelPanel> self);
    Routine Roll(LuckyWheel::Spin spin, CoinsOnTheWay coins);
    void ShowPrize(const LuckyWheel::Reward& reward, const CoinsOnTheWay& coins);

    bool rolling = false;
};

/// Registers the wheel's icon on the map.
void RegisterWheel();

}  // namespace game
