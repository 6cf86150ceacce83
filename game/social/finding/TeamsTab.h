#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/finding/TeamList.h"

namespace game {

/// Teams that the player might like.
class TeamsTab : public TabPage {
public:
    static const Template Prefab;

    /// The teams may arrive behind another tab.
    TeamsTab() { goesOnUnseen = true; }

    Ref<TeamList> Teams;

    void Tidy() override { Teams->ScrollToTop(); }

    void Enabled() override
    {
        if (!fetching.IsRunning()) fetching = StartRoutine(Fetch());
    }
    void Paused(bool paused) override
    {
        if (!paused) Enabled();
    }

private:
    /// Again and again while the player sees no answer.
    Routine Fetch();

    Run fetching;
};

}  // namespace game
