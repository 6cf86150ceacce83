#pragma once
#include <array>
#include <utility>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/tween/Tween.h"
#include "game/map/pages/MapPages.h"

namespace game {

class ContainerManager;

/// How many things wait on a page.
class TabBadge : public Component {
public:
    Ref<SpriteRenderer> CountBackground;
    Ref<TextRenderer> CountText;
    void UpdateCount(int count);
};

/// The tabs along the lower edge, one for each page. The selected one is twice as wide as the others.
class TabBar : public Component {
public:
    static constexpr float Height = 1.55f;
    /// Made for a bar of this width.
    static TabBar& Add(Object& panel, float width, ContainerManager& pages);

    struct Tab {
        Ref<Object> Button, Icon, Label;
    };
    std::array<Tab, MapPages::Count> Tabs;
    std::array<Ref<Object>, MapPages::Count - 1> Separators;
    Ref<Object> Highlight;

    /// A count on the upper right of a tab's icon, or on its upper left. Hidden until it is above 0.
    TabBadge& AddBadge(MapPage page, bool left = false);

    /// Where the tab of the page that is shown begins and ends, in parts of the bar.
    static std::pair<float, float> PlaceOfSelected(MapPage page) { return {float(page) / 6, float(int(page) + 2) / 6}; }
    void Select(MapPage page, float seconds, bool punchesIcon);
    /// `pages`: how far the strip stands from the map, in pages.
    void FollowStrip(float pages);

private:
    /// Six parts make the bar.
    float part = 1;
};

}  // namespace game
