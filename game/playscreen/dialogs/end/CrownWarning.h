#pragma once
#include "engine/tween/Tween.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

/// Says what a player loses who gives up in the middle of a crown rush.
class CrownWarning : public Component {
public:
    /// Hidden until it is shown.
    static CrownWarning& Add(DialogPage& page);

    /// With the crowns that would be lost.
    void Show(int crowns);
    /// After it has come into view.
    Tween Speak();

    Ref<Object> Speech, Crowns;
};

}  // namespace game
