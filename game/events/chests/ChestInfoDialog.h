#pragma once
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// What it takes to open a chest.
class ChestInfoDialog : public SimpleDialog {
public:
    static const Template ZiboChestPrefab, StarChestPrefab;

    Ref<TextRenderer> MessageText;

    void SetZiboChestLevel(int level);
    void SetStarChestTargetCount(int stars);
};

}  // namespace game
