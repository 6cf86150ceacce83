/*
 * Shows a crown stage as that many crowns over one shadow, and reads the stages before and after
 * the last level from the crown rush.
 */
#include "game/map/page/CrownDisplay.h"

#include "game/map/MapLinks.h"

namespace game {

void CrownDisplay::PrepareCrown(int stage)
{
    Shadow->SetEnabled(stage != 0);
    for (int i = 0; i < int(Crowns.size()); ++i)
        Crowns[size_t(i)]->SetEnabled(i < stage);
}

int CrownDisplay::GetCrownStage()
{
    return MapLinks::CrownRush().value_or(MapLinks::Crowns{}).Stage;
}

int CrownDisplay::GetPreviousCrownStage()
{
    return MapLinks::CrownRush().value_or(MapLinks::Crowns{}).PreviousStage;
}

}  // namespace game
