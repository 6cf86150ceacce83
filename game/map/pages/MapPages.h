#pragma once
#include <array>

#include "engine/scene/Template.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

/// Side by side, from the left.
enum class MapPage { Shop = 0, Lives = 1, Map = 2, Social = 3, Leaderboard = 4 };

/// What stands on the pages beside the map. A feature brings its page when it is registered, before the game starts;
/// until then a notice says why there is nothing.
///
/// The template's object stands in the middle of the upper edge of the room between the panels; `MapPageSizer` tells
/// how much room there is. Whoever wants to know when a page comes up listens to `ContainerManager`.
class MapPages {
public:
    static constexpr int Count = 5;

    static void Set(MapPage page, const Template& content) { contents[std::size_t(page)] = &content; }
    /// Until its feature sets one.
    static void SetDefault(MapPage page, const Template& content)
    {
        if (!Of(page)) Set(page, content);
    }
    static const Template* Of(MapPage page) { return contents[std::size_t(page)]; }

private:
    static inline PerStart<std::array<const Template*, Count>> contents{};
};

}  // namespace game
