#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"

namespace game {

/// Who is in the player's team.
class MyTeamTab : public TabPage {
public:
    static const Template Prefab;
};

}  // namespace game
