#pragma once
#include "game/shell/dialogs/messages/GenericMessageDialog.h"

namespace game {

/// The next levels come with a newer version of the game.
class NewLevelsDialog : public GenericMessageDialog {
public:
    static const Template Prefab;
    void UpdateClicked();
};

}  // namespace game
