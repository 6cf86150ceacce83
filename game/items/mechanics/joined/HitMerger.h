#pragma once
#include <utility>
#include <vector>

#include "game/items/base/SpecialItem.h"

namespace game {

/// One blast reaches several cells of a large piece, a few frames apart: those hits belong together and count once.
class HitMerger {
public:
    /// What happens to the time in which hits belong together when another one arrives in it.
    enum class Window { Stays, StartsAnew };
    explicit HitMerger(Window window) : window(window) {}

    /// Just before a hit; `by` is null for boosters and fireworks. True when it belongs to an earlier one.
    bool Repeats(SpecialItem* by);
    void Reset();

private:
    static constexpr double SecondsOfSpecial = 1, SecondsOfOthers = 0.2;

    Window window;
    double latestOther = -SecondsOfOthers;
    /// One that a pool hands out again is another one.
    std::vector<std::pair<LifeRef<SpecialItem>, double>> specials;
};

}  // namespace game
