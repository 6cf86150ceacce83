#pragma once
#include <concepts>
#include <exception>
#include <initializer_list>
#include <sstream>
#include <string>
#include <string_view>
#include <type_traits>

#include "game/core/logging/MemberName.h"

namespace game {

/// The text with {0}, {1}... filled in. A placeholder without an argument stays as it is.
std::string FillPlaceholders(std::string_view text, std::initializer_list<std::string> arguments);

/// Anything that can be streamed, an exception's message, or the name of an enum's member.
template <class T>
std::string TextOf(const T& value)
{
    if constexpr (std::derived_from<T, std::exception>) {
        return value.what();
    } else if constexpr (std::is_convertible_v<const T&, const char*>) {
        const char* text = value;
        return text ? text : "null";
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
        return std::string(std::string_view(value));
    } else if constexpr (std::is_same_v<T, bool>) {
        return value ? "true" : "false";
    } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, char>) {
        return std::to_string(value);
    } else if constexpr (std::is_enum_v<T>) {
        return MemberName(value);
    } else {
        std::ostringstream out;
        out << value;
        return out.str();
    }
}

/// `Format("Cell {0}, {1}", x, y)`.
template <class... Values>
std::string Format(std::string_view text, const Values&... values)
{
    return FillPlaceholders(text, {TextOf(values)...});
}

}  // namespace game
