#pragma once
#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"
#include "game/shell/screens/Screen.h"

namespace game {

// What the pages beside the map are made of. `page` is the object of the page's content.

/// The picture behind the page, whatever the screen's shape. Comes first.
void AddPageBackground(Object& page);
/// A card with a title, in the middle of the page, or of a view below its tabs. Gives the column for its parts.
Screen AddPageCard(Object& page, const std::string& titleTerm, Vec2 size, bool isBelowSubTabs = false);
/// Buttons side by side at the upper edge of a page, and what each of them shows: the first one until the player
/// chooses, and whenever the page comes up again. A view's template adds a `TabPage`; its object stands in the middle
/// of the upper edge of the room that is left.
struct SubTab {
    const char* Term;
    const Template* View;
};
constexpr float SubTabsHeight = 1.55f;
SubTabs& AddSubTabs(Object& page, const std::vector<SubTab>& tabs);
/// From there to the page's lower edge, in a view's units.
float RoomBelowSubTabs();
/// A page that only says why there is nothing.
Template PageNotice(std::string name, std::string picture, std::string titleTerm, std::string textTerm);

}  // namespace game
