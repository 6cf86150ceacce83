/*
 * Turns one key and value of a level file into a test on an item count, and evaluates that test
 * later. Create finds the key in CountedItems and searches the value for a comparison through
 * ReadComparison. The result keeps the operand as text, which IsMet looks up in Operands again on
 * each call, so reading and testing share one table.
 */
#include "game/levelfile/rules/GroupCondition.h"

#include <algorithm>
#include <iterator>

#include "game/core/Numbers.h"
#include "game/core/TextParts.h"
#include "game/levelfile/LevelDataMetaSerializer.h"

namespace game {
namespace {

struct OperandRow {
    std::string_view Text;
    bool (*Compare)(int count, int target);
};

/// Those of two characters come first, so that "<=" is not read as "<".
constexpr OperandRow Operands[] = {
    {"<=", [](int count, int target) { return count <= target; }},
    {">=", [](int count, int target) { return count >= target; }},
    {"!=", [](int count, int target) { return count != target; }},
    {"=", [](int count, int target) { return count == target; }},
    {">", [](int count, int target) { return count > target; }},
    {"<", [](int count, int target) { return count < target; }},
};

struct CountedRow {
    std::string_view Name;
    ItemType Type;
};

// The names stand in lower case because Create lowers the key before it compares.
constexpr CountedRow CountedItems[] = {
    {"countofjelly", ItemType::Jelly},           {"countofballoon", ItemType::Balloon},
    {"countofwatermelon", ItemType::WaterMelon}, {"countofcoloredballoon", ItemType::ColoredBalloon},
    {"countofgiantduck", ItemType::GiantDuck},   {"countofduck", ItemType::Duck},
};

/// The operand, blanks and digits that the text starts with.
std::optional<GroupCondition> ReadComparison(std::string_view text)
{
    for (const OperandRow& operand : Operands) {
        if (!text.starts_with(operand.Text)) continue;
        std::string_view rest = text.substr(operand.Text.size());
        // For a rest of blanks alone the search gives npos, which remove_prefix must not get. The
        // minimum caps it at the size, which leaves an empty rest.
        rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n\f\v"), rest.size()));
        auto target = ReadInt(rest.substr(0, rest.find_first_not_of("0123456789")));
        if (target) return GroupCondition{.Operand = std::string(operand.Text), .Target = *target};
    }
    return std::nullopt;
}

}  // namespace

bool GroupCondition::IsMet(int count) const
{
    // A condition that was only default-constructed has an empty Operand, matches no row and ends
    // in the exception.
    auto operand = std::ranges::find(Operands, Operand, &OperandRow::Text);
    if (operand == std::end(Operands)) throw std::logic_error("Unknown operand type:" + Operand);
    return operand->Compare(count, Target);
}

std::string_view GroupCondition::NameOf(ItemType counted)
{
    auto row = std::ranges::find(CountedItems, counted, &CountedRow::Type);
    return row == std::end(CountedItems) ? std::string_view() : row->Name;
}

std::optional<GroupCondition> GroupCondition::Create(const MapFieldEntry& entry)
{
    auto counted = std::ranges::find(CountedItems, LowerCase(entry.key), &CountedRow::Name);
    if (counted == std::end(CountedItems)) return std::nullopt;
    // Tries each position in turn, so words before the comparison are skipped: "ducks >= 12" fails
    // on "ducks " and then gives ">=" with Target 12. An empty value never enters the loop and
    // throws.
    for (std::string_view rest = entry.value; !rest.empty(); rest.remove_prefix(1)) {
        if (auto condition = ReadComparison(rest)) {
            condition->Counted = counted->Type;
            return condition;
        }
    }
    throw LevelError("condition '" + entry.key + "' has no comparison: '" + entry.value + "'");
}

}  // namespace game
