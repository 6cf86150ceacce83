#pragma once
#include "game/core/logging/LogManager.h"

namespace game {

/// Both tournaments hear of their state in the same way. False when nothing came of it.
template <class Event, class Answer>
bool TakeStatus(Event* event, const Answer& answer)
{
    LogManager::Debug(LogTags::Events, "{0} - status {1}, group {2}", answer.GetTypeName(), answer.status(),
                      answer.groupid());
    if (!event || answer.status() == Event::StatusError) return false;
    if (answer.status() == Event::StatusThrottled) {
        event->ThrottledByBackend();
        return false;
    }
    event->UpdateFromBackend(answer);
    return true;
}

}  // namespace game
