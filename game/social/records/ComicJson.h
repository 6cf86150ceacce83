#pragma once
#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <string>

namespace game {

using SocialJson = nlohmann::json;

/// Reads what the team's server writes. Whatever isn't there or makes no sense is empty, 0 or the given default.
struct ComicJson {
    static std::string GetString(const char* key, const SocialJson& object);
    /// The default counts only where there is no object at all: a missing key is 0.
    static std::int64_t GetLong(const char* key, const SocialJson& object, std::int64_t otherwise = 0);
    static int GetInt(const char* key, const SocialJson& object);
    /// Null when it is missing.
    static const SocialJson& Get(const char* key, const SocialJson& object);
    /// A number, or a text that is one.
    static std::int64_t AsLong(const SocialJson& value);
};

/// Why the server refuses something.
struct SocialError {
    static constexpr int OtherHost = 1000, TeamFull = 3003, TeamClosed = 3004, Rejected = 3005, Kicked = 3006,
                         AskedTooSoon = 3009, WrongLevel = 3015, HelpTooSoon = 3016;

    SocialError() = default;
    explicit SocialError(const SocialJson& error);

    /// 0: none is known.
    int ErrorNo = 0;
    std::string ErrorMessage;
    /// With `OtherHost`: where the player belongs.
    std::string Host;
    /// With `WrongLevel`: that the server compared with.
    int Level = 0;
    /// Milliseconds: the end of the wait with `AskedTooSoon`, what is left of it with `HelpTooSoon`.
    std::int64_t Time = 0;
    std::int64_t TeamId = 0, UserId = 0;
    /// Milliseconds since 1970.
    std::int64_t ServerTime = 0;

    std::string ToString() const;
};

}  // namespace game
