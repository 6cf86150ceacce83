/*
 * Shows the map icon of a running crown rush with its remaining time, and opens the info dialog
 * from it. Prepare decides by the live event whether the icon is visible and starts the countdown,
 * whose finish calls End.
 */
#include "game/events/crownrush/CrownRushDisplay.h"

#include "game/events/crownrush/CrownRushEventManager.h"
#include "game/events/crownrush/CrownRushInfoDialog.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/map/MapManager.h"
#include "game/map/page/NewMapPage.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

const Template CrownRushDisplay::Prefab("CrownRushIcon", [](Object& object) {
    auto& icon = object.Add<CrownRushDisplay>();
    icon.Build("events/icon_crown_rush");
    icon.TimeLeft->Finished.Listen(icon, &CrownRushDisplay::End);
});

void CrownRushDisplay::Prepare()
{
    CrownRushEventManager* rush = LiveEvent<CrownRushEventManager>();
    GetObject().SetActive(rush != nullptr);
    if (rush) TimeLeft->Start(rush->Duration());
}

void CrownRushDisplay::Open()
{
    DialogManager::Instance().ShowDialog(CrownRushInfoDialog::Prefab);
}

void CrownRushDisplay::End()
{
    GetObject().SetActive(false);
    // The map may not exist when the time runs out. End itself touches neither the manager's
    // CrownStage nor its record.
    if (MapManager* map = MapManager::InstanceOrNull())
        map->NewMapContent->CurrentLevelButton().CrownDisplay->PrepareCrown(0);
}

}  // namespace game
