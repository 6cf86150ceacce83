#pragma once
#include "game/core/Service.h"

namespace game {

/// What the server switches on and off for features that ask for it themselves. As it last answered a ping.
class ServerFeatures : public Service<ServerFeatures> {
public:
    /// The team chat has one address, not one for each group of teams.
    bool SingleConnectionEndpoint = false;
};

}  // namespace game
