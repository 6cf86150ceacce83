/*
 * Stores a player's numbers as one text joined by colons, under a key made of the prefix and the
 * user's id.
 */
#include "game/events/live/PlayerRecord.h"

#include "game/core/Numbers.h"
#include "game/core/TextParts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

// The id is taken once: an object made before a change of account still means the former player's
// record.
PlayerRecord::PlayerRecord(const std::string& prefix) : key(prefix + std::to_string(UserIdHelper::Instance().UserId()))
{
}

std::optional<std::vector<std::int64_t>> PlayerRecord::Read(std::size_t count) const
{
    std::optional<std::string> text = SimpleDbPropertyDao::Instance().Find(key);
    if (!text) return {};
    std::vector<std::int64_t> numbers;
    for (const std::string& part : Split(*text, ':'))
        numbers.push_back(ParseLong(part));
    // "731:2" read with a count of 4 gives an empty list, which the caller can tell from no
    // record.
    if (numbers.size() != count) numbers.clear();
    return numbers;
}

void PlayerRecord::Write(const std::vector<std::int64_t>& numbers) const
{
    std::string text;
    for (std::int64_t number : numbers)
        text += (text.empty() ? "" : ":") + std::to_string(number);
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, text);
}

void PlayerRecord::Delete() const
{
    SimpleDbPropertyDao::Instance().DeleteByKey(key);
}

}  // namespace game
