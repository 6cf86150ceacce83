/*
 * Passes the server's events on to the live events and settles whether the map may go on. When the
 * team chest still lacks its team total, a status request follows.
 */
#include "game/backend/events/GetEventsCommand.h"

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/events/TeamChestCommands.h"
#include "game/backend/features/ILiveEvents.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"

namespace game {

bool GetEventsCommand::Succeeded(const wire::GetEventsResponseMessage& answer)
{
    // Cleared first, so a stale answer or a follow-up request leaves no flag from an earlier one.
    mapWaits = false;
    if (IsStale()) return false;
    ILiveEvents::Get().UpdateEventsFromBackend({answer.events().begin(), answer.events().end()});
    ITeamChestEvent* chest = ILiveEvents::Get().TeamChest();
    if (chest && !chest->HasTeamTotal() && FastPropertiesHelper::Instance().IsInSocialTeam())
        BackendCaller::Instance().Send(
            Batch(TcGetStatusCommand(UserIdHelper::Instance().TeamId(), chest->EventId(), focusIn)));
    else
        mapWaits = focusIn;
    return true;
}

}  // namespace game
