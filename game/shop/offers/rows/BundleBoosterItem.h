#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/core/player/InventoryItemType.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// One kind of thing in a bundle, with how many of it or for how long.
class BundleBoosterItem : public Component {
public:
    static constexpr Vec2 Size{1.72f, 0.55f};
    static BundleBoosterItem& Add(Screen& row, Vec2 place);

    /// `hours` counts for unlimited lives, `count` for everything else.
    void SetContent(InventoryItemType type, int count, int hours);
    void Hide() { GetObject().SetActive(false); }

    Ref<SpriteRenderer> CurrentSpriteRenderer;
    Ref<TextRenderer> CountText;
};

}  // namespace game
