#pragma once
#include "game/core/PerStart.h"

namespace game {

class Dialog;

/// What the player's friends have scored in a level, at the lower edge of the screen, while a dialog that opens or ends
/// the level is seen. The feature that has friends brings it; until then there is none.
struct FriendsStrip {
    enum class Occasion { Prelevel, Won, Lost };
    /// That the dialog has to leave it, in world units.
    static inline Slot<float()> Room = [] { return 0.f; };
    static inline Slot<void(Dialog& dialog, int levelNo, Occasion occasion)> ShowBelow = [](Dialog&, int, Occasion) {};
};

}  // namespace game
