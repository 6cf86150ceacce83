#include "game/social/records/ComicJson.h"

#include <algorithm>
#include <limits>
#include <nlohmann/json.hpp>

#include "game/core/Numbers.h"

namespace game {

const SocialJson& ComicJson::Get(const char* key, const SocialJson& object)
{
    static const SocialJson none;
    if (!object.is_object()) return none;
    auto found = object.find(key);
    return found == object.end() ? none : *found;
}

std::string ComicJson::GetString(const char* key, const SocialJson& object)
{
    const SocialJson& value = Get(key, object);
    return value.is_string() ? value.get<std::string>() : "";
}

std::int64_t ComicJson::GetLong(const char* key, const SocialJson& object, std::int64_t otherwise)
{
    return object.is_object() ? AsLong(Get(key, object)) : otherwise;
}

int ComicJson::GetInt(const char* key, const SocialJson& object)
{
    return SaturatedAdd(GetLong(key, object), 0);
}

std::int64_t ComicJson::AsLong(const SocialJson& value)
{
    constexpr double TooLarge = 9223372036854775808.0;
    if (value.is_number_float()) {
        const double number = value.get<double>();
        return number >= -TooLarge && number < TooLarge ? std::int64_t(number) : 0;
    }
    if (value.is_number_unsigned() &&
        value.get<std::uint64_t>() > std::uint64_t(std::numeric_limits<std::int64_t>::max()))
        return 0;
    if (value.is_number()) return value.get<std::int64_t>();
    if (value.is_boolean()) return value.get<bool>();
    return value.is_string() ? ParseLong(value.get<std::string>()) : 0;
}

SocialError::SocialError(const SocialJson& error)
    : ErrorNo(ComicJson::GetInt("errNo", error)),
      ErrorMessage(ComicJson::GetString("errorMsg", error)),
      Host(ComicJson::GetString("host", error)),
      Level(ComicJson::GetInt("level", error)),
      Time(ComicJson::GetLong("time", error)),
      TeamId(ComicJson::GetLong("teamId", error)),
      UserId(ComicJson::GetLong("userId", error)),
      ServerTime(ComicJson::GetLong("serverTime", error))
{
}

std::string SocialError::ToString() const
{
    return "ErrorNo: " + std::to_string(ErrorNo) + ", ErrorMessage: " + ErrorMessage;
}

}  // namespace game
