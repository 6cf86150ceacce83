#pragma once
#include <optional>
#include <string>

namespace game {

/// Any bytes as letters, digits, "+", "/" and "=".
struct Base64 {
    static std::string Encode(const std::string& bytes);
    /// Nothing when the text is something else.
    static std::optional<std::string> Decode(const std::string& text);
};

}  // namespace game
