#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/shop/store/BillingProxy.h"

namespace game {

/// The messages between the game and a store's plug-in: fields that may be absent.
struct StringHelper {
    using Fields = std::vector<std::optional<std::string>>;

    static std::string ToStringRepresentation(const Fields& fields);
    /// Nothing when it is no such message.
    static std::optional<Fields> ToObjectsFromStringRepresentation(const std::string& message);
    static ErrorCode ToErrorCodeFromString(const std::string& text);
};

}  // namespace game
