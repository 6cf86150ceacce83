#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"

namespace game {

/// Makes a team of the player's own.
class CreateTeamTab : public TabPage {
public:
    static const Template Prefab;
};

}  // namespace game
