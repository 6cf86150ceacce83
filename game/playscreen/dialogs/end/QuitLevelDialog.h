#pragma once
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Asks whether to give the level up, which costs the life.
class QuitLevelDialog : public SimpleDialog {
public:
    static const Template Prefab;
    void YesClicked();
};

}  // namespace game
