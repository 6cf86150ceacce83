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
    /// Lifts it into the light, in front of the dialogs' dark backdrop, while coins are on their way.
    Ref<SortingGroup> InFront;

    void Refresh();
    void OpenShop();
    /// Coins have flown here.
    void PlayHitAnimation();

    void FirstFrame() override { Refresh(); }
    void Update() override;

private:
    void LightUp();

    double litUntil = 0;
    int current = -1, lastFrame = -2;
    Tween hit;
};

}  // namespace game
