#pragma once
#include "game/events/rewards/Reward.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// A reward's picture with how many there are. What it shows may change: rows of lists are used again.
class RewardBox : public Component {
public:
    /// The next part of the screen; `size` in world units.
    static RewardBox& AddTo(Screen& screen, float size = 1.2f);

    Ref<SpriteRenderer> Picture;
    Ref<TextRenderer> Amount;

    /// Nothing for an empty reward. `isGrouped`: coins have a blank between thousands.
    void Show(const Reward& reward, bool isGrouped = false);
    /// "150" coins, "x3" hammers, and lives are filled up.
    static std::string AmountOf(const Reward& reward);
};

}  // namespace game
