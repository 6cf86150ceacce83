#pragma once
#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

/// A feature that keeps something of the player's. What is a `Stored` value that an account change clears needs none.
class IPlayerListener {
public:
    virtual ~IPlayerListener() = default;

    /// The account changes: nothing of the old one is left in the core, and nothing may be left here.
    virtual void PlayerReset() {}
    /// After that: the device is to know nothing of any player.
    virtual void PlayerWiped() {}
};

/// Added before the game starts.
inline PerStart<engine::Audience<IPlayerListener>> PlayerListeners;

}  // namespace game
