#pragma once

namespace game {

/// The live events: their icons, dialogs and steps on the map, and what levels and the server have to do with them.
void RegisterEvents();

#define EVENT(Name) void Register##Name();
#include "game/events/Events.inc"
#undef EVENT

}  // namespace game
