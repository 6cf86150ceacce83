#pragma once
#include "game/backend/calls/Command.h"

namespace game {

/// The live events that there are.
class GetEventsCommand : public CommandFor<NoBody, wire::GetEventsResponseMessage> {
public:
    /// `focusIn`: for a player who has come back to the map, where what is new is shown once it is known.
    explicit GetEventsCommand(bool focusIn) : CommandFor(wire::GET_EVENTS_MSG), focusIn(focusIn) {}

    /// The map waits for the star tournament's status to go on. Whoever asks takes it over.
    static bool TakeWaitingMap() { return std::exchange(mapWaits, false); }

private:
    bool Succeeded(const wire::GetEventsResponseMessage& answer) override;

    static inline bool mapWaits = false;
    bool focusIn;
};

}  // namespace game
