#pragma once
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// The backend no longer serves this build: only the store goes on from here.
class ForceUpdateDialog : public CloseBlockedDialog {
public:
    static const Template Prefab;
    /// From now on the core's call for an update shows this dialog.
    static void Register();
    void OpenStore();
};

}  // namespace game
