#pragma once
#include "engine/files/Preferences.h"
#include "engine/files/SecretStore.h"
#include "game/core/Service.h"
#include "game/core/logging/LogManager.h"
#include "tests/Engine.h"

namespace tests {

/// A new player on a fresh engine: nothing is stored and nothing remembered.
class Player : public Engine {
public:
    /// What a start of the program does: only what is stored is left.
    static void Restart()
    {
        engine::Preferences::Save();
        engine::Preferences::Reload();
        engine::SecretStore::Reload();
        engine::Clock::ShiftRealTime(-engine::Clock::RealTime());
        game::Services::Restart();
    }

protected:
    Player()
    {
        game::LogManager::Enabled = false;
        Restart();
    }
};

}  // namespace tests
