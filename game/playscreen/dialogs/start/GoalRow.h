#pragma once
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/board/level/Goal.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// A row of goals in a dialog, each with the count that is still needed.
class GoalRow : public Component {
public:
    static GoalRow& Add(Screen& page);
    /// Those that are met are left out; without any the row takes no room.
    void Show(const std::vector<Goal>& goals);

private:
    struct Slot {
        Ref<Object> Place;
        Ref<SpriteRenderer> Icon;
        Ref<TextRenderer> Count;
    };
    std::vector<Slot> slots;
};

}  // namespace game
