#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Celebrates a new episode over the whole screen. Behind it the map moves on to the new land, also when the dialog is
/// closed early.
class EpisodeUnlockedDialog : public FullscreenDialog {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> BackgroundSpriteRenderer, MapRenderer, Flash;
    Ref<Object> Sun, FrameTransform, RibbonTransform, ContinueButton;
    Ref<TextRenderer> EpisodeTitle, EpisodeUnlockedTitle;
    Ref<ParticleSystem> UnlockParticle, FrameParticle, ConfettiParticle;
    /// Behind the headline.
    Ref<ParticleSystem> TitleBounceParticle;

    void DialogCreated() override;
    void PlayDialogInAnimation() override;
    void OnDialogClosed() override;
    bool CanHandleBackButton() const override { return true; }

private:
    void LayOut();
    Routine Celebrate();
    void ShowNewLand();
    void ResizeTitleBounceParticle();

    bool hasNewLand = false, shouldResumeMusic = false;
};

}  // namespace game
