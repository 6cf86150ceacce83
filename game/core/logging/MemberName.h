#pragma once
#include <array>
#include <string>
#include <string_view>
#include <utility>

namespace game {

namespace detail {

/// As the compiler writes it: "Bomb", or the number of a value that is no member.
template <auto Value>
constexpr std::string_view Spelling()
{
    std::string_view text =
        __PRETTY_FUNCTION__;  // "... [Value = game::ItemType::Bomb]" or "[Value = (game::ItemType)99]"
    text.remove_suffix(1);
    return text.substr(text.find_last_of(" :)") + 1);
}

template <class Enum, std::size_t... Values>
constexpr std::array<std::string_view, sizeof...(Values)> Spellings(std::index_sequence<Values...>)
{
    return {Spelling<Enum(Values)>()...};
}

}  // namespace detail

/// An enum's value by its member's name; those above 255 by their number.
template <class Enum>
std::string MemberName(Enum value)
{
    static constexpr auto Names = detail::Spellings<Enum>(std::make_index_sequence<256>());
    const auto number = static_cast<long long>(value);
    return number >= 0 && number < std::ssize(Names) ? std::string(Names[std::size_t(number)]) : std::to_string(number);
}

}  // namespace game
