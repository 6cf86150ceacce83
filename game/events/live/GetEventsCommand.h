#pragma once
#include "engine/core/Signal.h"
#include "game/backend/calls/Command.h"
#include "game/core/PerStart.h"

namespace game {

/// The live events that there are.
class GetEventsCommand : public CommandFor<NoBody, wire::GetEventsResponseMessage> {
public:
    /// `focusIn`: for a player who has come back to the map, where what is new is shown once it is known.
    explicit GetEventsCommand(bool focusIn) : CommandFor(wire::GET_EVENTS_MSG), focusIn(focusIn) {}

    /// What the server says of the events is known.
    static inline PerStart<engine::Signal<>> Taken;
    /// The map waits to go on until the star tournament's status is known. Whoever has to ask for something else first
    /// takes that over.
    static bool TakeWaitingMap() { return std::exchange<bool>(mapWaits, false); }

private:
    bool Succeeded(const wire::GetEventsResponseMessage& answer) override;

    static inline PerStart<bool> mapWaits = false;
    bool focusIn;
};

}  // namespace game
