#pragma once
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Asks whether to leave the game.
class QuitDialog : public SimpleDialog {
public:
    static const Template Prefab;
    void Quit();
};

}  // namespace game
