#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/input/Collider.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"

namespace game {

/// Dims the play screen and takes its touches.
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
