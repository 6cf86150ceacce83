#pragma once
#include <string>

#include "engine/scene/Template.h"
#include "game/shell/screens/Screen.h"

namespace game {

// What the pages beside the map are made of. `page` is the object of the page's content.

/// The picture behind the page, whatever the screen's shape. Comes first.
void AddPageBackground(Object& page);
/// A card with a title, in the middle of the page or `below` it. Gives the column for its parts.
Screen AddPageCard(Object& page, const std::string& titleTerm, Vec2 size, float below = 0);
/// A page that only says why there is nothing.
Template PageNotice(std::string name, std::string picture, std::string titleTerm, std::string textTerm);

}  // namespace game
