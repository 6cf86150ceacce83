/*
 * Declares the dialog for a won level: the template fills the public references, Win brings the
 * result, and the private methods play it out. The state flags make sure that the award and the
 * leaving each happen once.
 */
#pragma once
#include <array>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/board/input/AbstractTapListener.h"
#include "game/board/level/LevelResult.h"
#include "game/playscreen/animations/finale/Dancer.h"
#include "game/playscreen/dialogs/FriendsStrip.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Closes a won level and shows what it brought.
class WinDialog : public SimpleDialog, public IWinDialog {
public:
    static const Template Prefab;

    // Copies what it needs from both arguments; neither is kept.
    void Win(const Level& level, const LevelResult& result) override;
    void ContinueButton();

    void Close() override;
    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    float RoomBelow() const override { return FriendsStrip::Room(); }
    // Back and a tap beside the dialog are both refused, so the player goes on by the Continue
    // button.
    bool CanHandleBackButton() const override { return false; }
    bool CanCloseOnBlackPanelTouch() const override { return false; }
    bool ShouldBeClosedOnSceneChange() const override { return false; }

    // Place stays at the resting point; Picture is its child and does the flying.
    struct Star {
        Ref<Object> Place;
        Ref<SpriteRenderer> Picture;
        Ref<ParticleSystem> Particle;
    };
    std::array<Star, 3> Stars;
    Ref<Object> Tray;
    std::array<Ref<Dancer>, 3> Cheers;
    Ref<ParticleSystem> Fountain;
    struct GoalCell {
        Ref<Object> Place;
        Ref<SpriteRenderer> Icon;
    };
    // Up to four goals; cells that the level doesn't need are switched off.
    std::array<GoalCell, 4> Goals;
    Ref<TextRenderer> TitleLabel, ScoreLabel;

private:
    void PrepareGoals(const Level& level);
    void PlayStars();
    void StarLanded(int star);
    void CountUp();
    void ShowScore(int score);
    void StartShines();

    // Zero until Win sets them.
    int levelNo = 0, stars = 0, score = 0;
    bool isFirstEver = false;  // level 2 follows at once
    Tween winSequence;
    TapBlock taps;
    bool isAwarded = false, closing = false;
};

}  // namespace game
