#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"

namespace game {

/// Finds a team by its name.
class SearchTeamTab : public TabPage {
public:
    static const Template Prefab;
};

}  // namespace game
