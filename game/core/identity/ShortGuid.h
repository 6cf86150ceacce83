#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace game {

using Guid = std::array<std::uint8_t, 16>;

/// A GUID as a text of 22 characters that fits into addresses and file names.
class ShortGuid {
public:
    static Guid NewGuid();
    static std::string Encode(const Guid& guid);
    /// All zeros for a text that is none.
    static Guid Decode(std::string_view text);
};

}  // namespace game
