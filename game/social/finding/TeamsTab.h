#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"

namespace game {

/// Teams that the player might like.
class TeamsTab : public TabPage {
public:
    static const Template Prefab;
};

}  // namespace game
