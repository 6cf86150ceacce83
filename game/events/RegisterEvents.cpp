/*
 * Hooks the live events into the game: their manager into the start steps and the player
 * listeners, their server command into the batches, and then the single events through their own
 * register functions.
 */
#include "game/events/RegisterEvents.h"

#include "game/backend/batches/BatchParts.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/live/GetEventsCommand.h"
#include "game/shell/start/StartSteps.h"

namespace game {

void RegisterEvents()
{
    // Init waits for the start step, while the next line already needs the manager's instance.
    StartSteps::Add(StartStep::LiveEvents, [] { GeneralEventManager::Instance().Init(); });
    PlayerListeners.Add(GeneralEventManager::Instance());
    BatchParts::Set(BatchPlace::LiveEvents, [](Batch& batch, Occasion occasion) {
        batch.Add(GetEventsCommand(occasion == Occasion::MapShown));
    });
// An entry EVENT(Foo) in the list becomes the call RegisterFoo(). The header declares the
// functions from the same list, so the two can't drift apart.
#define EVENT(Name) Register##Name();
#include "game/events/Events.inc"
#undef EVENT
}

}  // namespace game
