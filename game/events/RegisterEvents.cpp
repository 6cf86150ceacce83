#include "game/events/RegisterEvents.h"

#include "game/events/live/GeneralEventManager.h"
#include "game/shell/start/StartSteps.h"

namespace game {

void RegisterEvents()
{
    ILiveEvents::Provide([]() -> ILiveEvents& { return GeneralEventManager::Instance(); });
    StartSteps::Add(StartStep::LiveEvents, [] { GeneralEventManager::Instance().Init(); });
    PlayerListeners.Add(GeneralEventManager::Instance());
    RegisterCrownRush();
    RegisterDailyBonus();
    RegisterStarTournament();
    RegisterTeamChest();
    RegisterTeamTournament();
    RegisterLeague();
}

}  // namespace game
