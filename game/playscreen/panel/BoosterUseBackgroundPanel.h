#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"
#include "game/core/player/InventoryItemType.h"

namespace game {

class CameraSizer;

/// Names the booster that the player has armed and says where to tap. Everything but the board darkens.
class BoosterUseBackgroundPanel : public SceneSingleton<BoosterUseBackgroundPanel> {
public:
    static const Template Prefab;

    void Show(InventoryItemType booster);
    void Hide();

    void FirstFrame() override;

    Ref<CameraSizer> CurrentCameraSizer;
    /// The card that slides in.
    Ref<Object> InfoPanel;
    Ref<SpriteRenderer> Icon;
    Ref<TextRenderer> Title, Explanation;
    /// In front of the panels above and below the board, and behind the board.
    Ref<SpriteRenderer> TopPanel, CenterPanel, BottomPanel;

private:
    void Cover();
    void Darken(float alpha);

    bool isVisible = false;
    Tween card, darkness;
};

}  // namespace game
