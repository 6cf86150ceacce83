#pragma once
#include <string>

namespace game {

/// The largest bundle that the player has ever bought: which ones are offered depends on it.
class HighestBundle {
public:
    /// 0 when there is none.
    static int Order();
    /// A smaller one, and what is no bundle, changes nothing.
    static void Update(const std::string& productId);
};

}  // namespace game
