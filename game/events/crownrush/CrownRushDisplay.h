#pragma once
#include "engine/scene/Template.h"
#include "game/events/live/EventDisplay.h"

namespace game {

/// Crown rush on the map.
class CrownRushDisplay : public EventDisplay {
public:
    static const Template Prefab;

    void Prepare() override;
    void Open() override;

private:
    /// The time is up, and the crowns are gone.
    void End();
};

}  // namespace game
