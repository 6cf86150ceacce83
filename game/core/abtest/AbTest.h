#pragma once
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// What a test asks of the player or the build, such as "level" and "<20".
struct AbCondition {
    std::string name;
    std::optional<std::string> value;

    /// Throws when the value should be a number and is none. An unknown condition is never met.
    bool IsMet() const;
};

struct AbVariant {
    int id = 0;
    std::string fileUrl;
};

/// One test of the A/B service that the player is in.
struct AbTest {
    std::string name;
    std::vector<AbCondition> conditions;
    /// The first one says what the variant's file changes.
    std::vector<std::string> types;
    std::optional<AbVariant> variant;
    /// Level from which on the test counts; -1 is at once.
    int ExecutionLevel = -1;

    /// Sets `ExecutionLevel` on the way.
    bool AreAllConditionsMet();

    /// These two throw on what is no test.
    static AbTest FromJson(const nlohmann::json& json);
    static std::vector<AbTest> ListFromJson(const nlohmann::json& json);
    nlohmann::json ToJson() const;
};

}  // namespace game
