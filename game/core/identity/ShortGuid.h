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
    /// The usual text of 36 characters.
    static std::string Hyphenated(const Guid& guid)
    {
        static constexpr const char* Digits = "0123456789abcdef";
        std::string text;
        for (std::size_t i = 0; i < guid.size(); ++i) {
            if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
            text += {Digits[guid[i] >> 4], Digits[guid[i] & 15]};
        }
        return text;
    }
    static std::string Encode(const Guid& guid);
    /// All zeros for a text that is none.
    static Guid Decode(std::string_view text);
};

}  // namespace game
