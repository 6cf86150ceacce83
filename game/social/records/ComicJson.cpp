/*
 * Reads values from the server's JSON without trusting their types: a wrong kind or a missing key
 * gives an empty or default value. The other readers go through Get, and numbers through AsLong,
 * so the limits there hold for whatever is read with GetLong and GetInt.
 */
#include "game/social/records/ComicJson.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "game/core/Numbers.h"

namespace game {

const SocialJson& ComicJson::Get(const char* key, const SocialJson& object)
{
    // Static, so that the returned reference stays valid. A found value lies inside the given
    // object, which must outlive its use.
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
    constexpr std::int64_t Most = std::int64_t(1) << 62;  // two of them can be added
    if (value.is_boolean()) return value.get<bool>();
    // Has to precede the conversion, since a double such as 1e300 doesn't fit the integer and
    // converting it is undefined.
    if (value.is_number() && std::abs(value.get<double>()) > double(Most)) return 0;
    const std::int64_t number = value.is_number()   ? value.get<std::int64_t>()
                                : value.is_string() ? ParseLong(value.get<std::string>())
                                                    : 0;
    // Catches texts with numbers that are too large, and exactly 2^62, which passes the check
    // above.
    return number > -Most && number < Most ? number : 0;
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
