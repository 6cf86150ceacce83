#pragma once
#include <functional>
#include <vector>

#include "engine/files/Preferences.h"
#include "engine/files/SecretStore.h"
#include "game/core/Service.h"
#include "game/core/logging/LogManager.h"
#include "tests/Engine.h"

namespace tests {

/// A new player on a fresh engine: nothing is stored, nothing remembered and nobody registered.
class Player : public Engine {
public:
    /// What a start of the program does: only what is stored is left, and those of `StartWith` are registered anew.
    static void Restart()
    {
        engine::Preferences::Save();
        engine::Preferences::Reload();
        engine::SecretStore::Reload();
        engine::Clock::ShiftRealTime(-engine::Clock::RealTime());
        game::Services::Restart();
        for (auto& begin : beginnings)
            begin();
    }

protected:
    Player()
    {
        game::LogManager::Enabled = false;
        Restart();
    }
    void TearDown() override
    {
        engine::FrameLoop::Reset();  // while what the test has put into the game exists
        beginnings.clear();
        game::Services::Restart();
    }

    /// Who takes part in the game: `StartWith(game::RegisterMap);` Called now and at every restart.
    static void StartWith(std::function<void()> begin)
    {
        begin();
        beginnings.push_back(std::move(begin));
    }

private:
    static inline std::vector<std::function<void()>> beginnings;
};

}  // namespace tests
