#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/input/Collider.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// Dims the play screen behind the settings and takes its touches: they close the settings.
class BlackPanel : public SceneSingleton<BlackPanel> {
public:
    static const Template Prefab;

    void ShowPanel();
    void HidePanel();
    void HidePanelFast();

    Ref<SpriteRenderer> CurrentBlackwindow;
    Ref<Collider> CurrentCollider;

    void FirstFrame() override;

private:
    void Cover();
    void Fade(float alpha);
    Tween fade;
};

}  // namespace game
