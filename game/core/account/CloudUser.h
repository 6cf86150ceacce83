#pragma once
#include <cstdint>
#include <string>

namespace game {

/// An account as it is kept in the device's cloud. The token is a secret.
struct CloudUser {
    /// 0: none.
    std::int64_t UserId = 0;
    std::string UserToken;
    /// Empty for a guest.
    std::string FacebookId;
};

}  // namespace game
