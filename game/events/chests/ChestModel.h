#pragma once
#include "engine/animation/Animator.h"
#include "game/events/chests/ChestHelper.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// A chest that stands on its object's place, 4 units wide, with its animations:
///
///     fall          it drops in and stays closed
///     idle_mobile   and 2 to 5: it can hardly wait
///     open          for the first reward, also an only one; then open_idle goes on until the next clip
///     open2         for a further one
///     open_last     for the last one
///
/// Their events are "ChestFall" when it lands and "ChestBurst" when something comes out.
struct ChestModel {
    static constexpr std::array<const char*, 5> Idles{"idle_mobile", "idle_mobile2", "idle_mobile3", "idle_mobile4",
                                                      "idle_mobile5"};
    static constexpr float MouthHeight = 2.1f;

    static Animator& AddTo(Screen& screen, ChestKind kind);
};

}  // namespace game
