#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/core/lifetime/SceneSingleton.h"
#include "game/core/player/InventoryItemType.h"

namespace game {

/// Names the booster that the player has armed and says where to tap.
class BoosterUseBackgroundPanel : public SceneSingleton<BoosterUseBackgroundPanel> {
public:
    static const Template Prefab;

    void Show(InventoryItemType booster);
    void Hide();

    Ref<Object> Content;
    Ref<SpriteRenderer> Icon;
    Ref<TextRenderer> Title, Explanation;
};

}  // namespace game
