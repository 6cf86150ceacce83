#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// The player's coins at the top of the map. Those that still fly towards it don't count yet.
class MapCoinsDisplay : public SceneSingleton<MapCoinsDisplay> {
public:
    Ref<TextRenderer> CoinText;
    /// Lights up when coins land.
    Ref<SpriteRenderer> Glow;
    Ref<ParticleSystem> CoinCollectParticle;

    void Refresh();
    void OpenShop();
    /// Coins have flown here.
    void PlayHitAnimation();

    void FirstFrame() override { Refresh(); }
    void Update() override;

private:
    int current = -1, lastFrame = -2;
    Tween hit;
};

}  // namespace game
