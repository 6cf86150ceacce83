#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/network/Http.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"
#include "game/core/abtest/AbTest.h"

namespace game {

/// Asks the A/B service for the player's tests and fetches what they change. Nothing in the game starts it yet.
class BrelmAB {
public:
    /// The A/B levels in this folder have changed: the board reads their names again.
    static inline Slot<void(const std::string& folder)> indexLevels;

    explicit BrelmAB(const std::string& playerIdentifier);

    void FetchABTests() const;
    static void ConsumeRaw(const HttpReply& reply);
    static void Consume(std::vector<AbTest> tests);
    /// Tests that wait for the level that the player has just won.
    static void ProcessWaitingABList();
    /// Fetches the variant's file unless that was done before.
    static void ProcessVariant(const AbTest& test);

private:
    static void UpdateWaitingABList(const std::vector<AbTest>& tests);

    std::string url;
};

}  // namespace game
