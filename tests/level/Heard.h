/*
 * Writes down what level listeners are told, for a test to compare afterwards. It adds itself on
 * construction and removes itself on destruction, so it must be made before the level whose start
 * it should hear. Boosters are kept apart from the other events.
 */
#pragma once
#include <string>
#include <vector>

#include "game/board/level/LevelEndRecord.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/LevelResult.h"

namespace tests {

/// What a listener hears of the levels played while it lives.
struct Heard : game::ILevelListener {
    Heard() { game::LevelListeners.Add(*this); }
    ~Heard() override { game::LevelListeners.Remove(*this); }

    std::vector<std::string> events, boosters;
    std::vector<game::LevelResult> results;
    std::vector<game::LevelEndRecord> records;

    void LevelStarting() override { events.push_back("starting"); }
    void LevelStarted(const game::Level&) override { events.push_back("started"); }
    void BoosterUsed(const std::string& name) override { boosters.push_back(name); }
    void LevelWon(const game::LevelResult&) override { events.push_back("won"); }
    void LevelCompleted(const game::LevelResult& result) override
    {
        events.push_back("completed");
        // A copy, which stays readable after the level is gone; the nth result belongs to the nth
        // "completed".
        results.push_back(result);
    }
    void LevelLost(const game::Level&) override { events.push_back("lost"); }
    void LevelEnded(const game::LevelEndRecord& record) override
    {
        events.push_back("ended");
        records.push_back(record);
    }
};

}  // namespace tests
