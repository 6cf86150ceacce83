/*
 * Reads tests from JSON, checks their conditions against the player and the build, and writes them
 * back for storage. AreAllConditionsMet asks each condition in turn, and numeric ones go through
 * Comparison. Malformed input throws, so callers need to catch.
 */
#include "game/core/abtest/AbTest.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "game/core/Numbers.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"

namespace game {

using Json = nlohmann::json;

namespace {

/// "<20", "=3", "> 7", or "5" for "=5".
struct Comparison {
    // Stays 0 when the condition has no value, and then Holds is false for every subject.
    char operation = 0;
    int value = 0;

    explicit Comparison(std::optional<std::string> text)
    {
        if (!text) return;
        std::erase_if(*text, [](unsigned char letter) { return std::isspace(letter); });
        operation = '=';
        if (!text->empty() && std::string_view("<=>").find(text->front()) != std::string_view::npos) {
            operation = text->front();
            text->erase(0, 1);
        }
        // "> 7" has become '>' and "7" by now. An empty text, or "<=5" with its leftover "=5", is
        // no number and throws.
        auto number = ReadInt(*text);
        if (!number) throw std::invalid_argument("a condition compares with '" + *text + "'");
        value = *number;
    }

    bool Holds(int subject) const
    {
        switch (operation) {
            case '<':
                return subject < value;
            case '=':
                return subject == value;
            case '>':
                return subject > value;
            default:
                return false;
        }
    }
};

bool IsPlatformMet(const std::optional<std::string>& value)
{
    // The commas around both sides make it match whole names only: "iOS,Android" becomes
    // ",ios,android," and matches, while "androidtv" does not.
    return ("," + LowerCase(value.value_or("")) + ",").find(",android,") != std::string::npos;
}

/// Null when there is none.
const Json& Member(const Json& json, const char* name)
{
    // Static because a reference to it is returned. Looping over this null runs zero times, so
    // FromJson treats a missing list as an empty one.
    static const Json None;
    auto found = json.find(name);
    return found == json.end() ? None : *found;
}

std::string Text(const Json& json, const char* name)
{
    const Json& member = Member(json, name);
    return member.is_null() ? "" : member.get<std::string>();
}

}  // namespace

bool AbCondition::IsMet() const
{
    LogManager::Debug(LogTags::AbTesting, "BrelmABParser > Evaluating condition:{0} with value:{1}", name,
                      value.value_or(""));
    if (name == "level") return Comparison(value).Holds(LevelHelper::Instance().GetHighestLevelUserWon());
    if (name == "version") return Comparison(value).Holds(ParseInt(Constants::Version));
    // 1 is connected and 0 is not.
    if (name == "facebook_connect") return UserIdHelper::Instance().IsConnectedToFb() != Comparison(value).Holds(0);
    if (name == "platform") return IsPlatformMet(value);
    return name == "process_at_level";
}

bool AbTest::AreAllConditionsMet()
{
    return std::ranges::all_of(conditions, [this](const AbCondition& condition) {
        // This condition is always met and only carries the level; an unreadable one becomes -1.
        // The walk stops at the first unmet condition, so a level listed after it is not read.
        if (condition.name == "process_at_level") ExecutionLevel = ReadInt(condition.value.value_or("")).value_or(-1);
        return condition.IsMet();
    });
}

AbTest AbTest::FromJson(const Json& json)
{
    AbTest test{.name = Text(json, "abtest_name")};
    for (const Json& condition : Member(json, "conditions")) {
        auto& added = test.conditions.emplace_back(AbCondition{Text(condition, "condition_name"), {}});
        if (!Member(condition, "condition_value").is_null()) added.value = Text(condition, "condition_value");
    }
    for (const Json& type : Member(json, "test_types"))
        test.types.push_back(type);
    if (const Json& variant = Member(json, "variant"); !variant.is_null())
        test.variant = {variant.value("variant_id", 0), Text(variant, "file_url")};
    test.ExecutionLevel = json.value("ExecutionLevel", -1);
    return test;
}

std::vector<AbTest> AbTest::ListFromJson(const Json& json)
{
    std::vector<AbTest> tests;
    for (const Json& test : json)
        tests.push_back(FromJson(test));
    return tests;
}

Json AbTest::ToJson() const
{
    // Conditions are left out, so a test read back from this has none to check again.
    Json json = {{"abtest_name", name}, {"test_types", types}, {"ExecutionLevel", ExecutionLevel}};
    if (variant) json["variant"] = {{"variant_id", variant->id}, {"file_url", variant->fileUrl}};
    return json;
}

}  // namespace game
