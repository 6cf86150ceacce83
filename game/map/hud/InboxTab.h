#pragma once
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// How many lives wait in the inbox, on the tab that leads there.
class InboxTab : public SceneSingleton<InboxTab> {
public:
    /// What shakes when a life arrives.
    Ref<Object> InboxButton;
    Ref<TextRenderer> InboxCountText;
    Ref<SpriteRenderer> InboxCountBackground;
    Ref<ParticleSystem> LifeCollectParticle;

    void UpdateCount(int count);
    void UpdateToCurrentCount();
    /// A life has flown here.
    void PlayHitAnimation();

    void FirstFrame() override { UpdateToCurrentCount(); }

private:
    Tween hit;
    int lastFrame = -2;
};

}  // namespace game
