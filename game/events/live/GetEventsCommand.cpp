/*
 * Hands the server's events on, and raises `Taken` only after they are processed and `mapWaits` is
 * set, so that listeners find both done.
 */
#include "game/events/live/GetEventsCommand.h"

#include "game/events/live/GeneralEventManager.h"

namespace game {

bool GetEventsCommand::Succeeded(const wire::GetEventsResponseMessage& answer)
{
    mapWaits = false;
    if (IsStale()) return false;
    GeneralEventManager::Instance().UpdateEventsFromBackend({answer.events().begin(), answer.events().end()});
    mapWaits = focusIn;
    Taken();
    return true;
}

}  // namespace game
