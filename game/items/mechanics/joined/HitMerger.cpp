/*
 * Decides whether a hit belongs to an earlier one, keeping one time for each special item and a
 * single shared time for hits that come without one.
 */
#include "game/items/mechanics/joined/HitMerger.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace game {

bool HitMerger::Repeats(SpecialItem* by)
{
    double now = Clock::Time();
    // The shared time moves on with each such hit, whatever the window: hits at 5.0, 5.15 and 5.3
    // s form one chain, though the last comes 0.3 s after the first.
    if (!by) return now < std::exchange(latestOther, now) + SecondsOfOthers;
    std::erase_if(specials, [now](const auto& hit) { return !hit.first || now >= hit.second + SecondsOfSpecial; });
    auto earlier = std::ranges::find_if(specials, [by](const auto& hit) { return hit.first == by; });
    if (earlier == specials.end()) {
        specials.emplace_back(by, now);
        return false;
    }
    if (window == Window::StartsAnew) earlier->second = now;
    return true;
}

void HitMerger::Reset()
{
    latestOther = -SecondsOfOthers;
    specials.clear();
}

}  // namespace game
