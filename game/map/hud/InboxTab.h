#pragma once
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"
#include "game/map/pages/TabBar.h"

namespace game {

/// How many lives wait in the inbox, on the tab that leads there.
class InboxTab : public SceneSingleton<InboxTab> {
public:
    /// What shakes when a life arrives.
    Ref<Object> InboxButton;
    Ref<TabBadge> Badge;
    Ref<ParticleSystem> LifeCollectParticle;

    void UpdateCount(int count) { Badge->UpdateCount(count); }
    void UpdateToCurrentCount();
    /// A life has flown here.
    void PlayHitAnimation();

    void FirstFrame() override { UpdateToCurrentCount(); }

private:
    Tween hit;
    int lastFrame = -2;
};

}  // namespace game
