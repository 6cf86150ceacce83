#pragma once
#include "game/playscreen/tutorials/TutorialManager.h"

namespace game {

/// The tutorials with steps of their own.
struct FirstLessons {
    static Routine Groups(Ref<TutorialManager> run);
    /// Rocket, bomb and disco ball: a large group makes one, a tap fires it.
    static Routine Specials(Ref<TutorialManager> run);
    static Routine Combination(Ref<TutorialManager> run);
    static Routine Bubbles(Ref<TutorialManager> run);
    /// Tried out at once, on a piece that it can smash.
    static Routine Hammer(Ref<TutorialManager> run);
    static Routine Booster(Ref<TutorialManager> run);
};

}  // namespace game
