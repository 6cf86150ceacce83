#pragma once
#include <array>
#include <string>

#include "game/social/records/ComicJson.h"

namespace game {

/// A team mate asks for lives. Each of five others can give one.
struct LifeRequest {
    static constexpr int MostHelps = 5;

    LifeRequest() = default;
    explicit LifeRequest(const SocialJson& request);

    /// Who asks.
    std::int64_t FromId = 0;
    std::string Nick, MsgId;
    /// User ids; 0 where nobody has helped yet.
    std::array<std::int64_t, MostHelps> Helpers{};
    /// When he may ask again, and when this was written, in milliseconds since 1970.
    std::int64_t NextTime = 0, ServerTime = 0;

    int HelpsCount() const;
    bool IsCompleted() const { return HelpsCount() == MostHelps; }
    bool IsHelpedBy(std::int64_t user) const;
    /// Later requests have higher ones; 0 when it isn't known.
    std::int64_t MsgOrder() const;
};

}  // namespace game
