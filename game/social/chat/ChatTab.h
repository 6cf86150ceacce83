#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"

namespace game {

/// What the player's team talks about.
class ChatTab : public TabPage {
public:
    static const Template Prefab;
};

}  // namespace game
