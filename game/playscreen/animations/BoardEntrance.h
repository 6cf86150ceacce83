#pragma once

namespace game {

class Level;

/// The pieces of a new board come down column by column. A look only: each stands in its cell all the while.
struct BoardEntrance {
    static void Play(Level& level);
};

}  // namespace game
