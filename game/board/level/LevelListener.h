#pragma once
#include <string>

#include "engine/core/Signal.h"
#include "game/core/PerStart.h"

namespace game {

class Level;
struct LevelEndRecord;
struct LevelResult;

/// Whoever wants to hear how levels go: live events, chests, adverts, analytics, the backend. Override what you need.
class ILevelListener {
public:
    virtual ~ILevelListener() = default;

    /// A life is taken; the board is not built yet. A retry is a start too.
    virtual void LevelStarting() {}
    /// The board stands.
    virtual void LevelStarted(const Level&) {}
    /// A booster was paid, on the board or brought along from the map.
    virtual void BoosterUsed(const std::string& /*name*/) {}

    /// The last goal is reached: from now on the level is won, whenever the game is killed. Score and stars still grow
    /// in the finale. Called inside the transaction that stores the win: what is stored here counts with it or not at
    /// all, and then this is told again.
    virtual void LevelWon(const LevelResult&) {}
    /// The finale has paid: score and stars are final and stored. Once for each won level.
    virtual void LevelCompleted(const LevelResult&) {}
    /// Out of moves without another offer, or given up.
    virtual void LevelLost(const Level&) {}
    /// After the last of these: what is reported about the attempt. Once for each that ends.
    virtual void LevelEnded(const LevelEndRecord&) {}
};

/// They hear in the order in which `app/Start.cpp` adds them: first those who change what the player has, then those
/// who report it, last the backend, which sends what all of them have stored.
inline PerStart<engine::Audience<ILevelListener>> LevelListeners;

}  // namespace game
