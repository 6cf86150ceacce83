#pragma once
#include <optional>
#include <string>

#include "game/events/live/EventDAO.h"

namespace game {

/// Events that a player still has something to get from, while another account plays. The server may not list them any
/// more when he comes back.
struct EventStash {
    /// An error is logged: then it is gone.
    static void SetAside(const EventEntity& event, const std::string& key);
    /// Puts it back among the events, if there is one.
    static void BringBack(const std::string& key);
};

}  // namespace game
