#pragma once
#include <nlohmann/json.hpp>
#include <optional>

#include "game/social/records/ComicJson.h"

namespace game {

/// What comes of a request to the team's server.
struct SocialReply {
    /// The connection was lost before, or it took too long.
    bool IsAnswered = false;
    std::optional<SocialError> Error;
    SocialJson Payload;

    bool Ok() const { return IsAnswered && !Error; }
    /// 0: none is known.
    int ErrorNo() const { return Error ? Error->ErrorNo : 0; }
};

}  // namespace game
