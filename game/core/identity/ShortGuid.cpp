#include "game/core/identity/ShortGuid.h"

#include <random>

namespace game {

namespace {

constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
constexpr int Length = 22;

}  // namespace

Guid ShortGuid::NewGuid()
{
    // Not the game's own chance: two players with the same seed must not be the same device.
    std::random_device chance;
    Guid guid;
    for (auto& byte : guid)
        byte = std::uint8_t(chance());
    guid[7] = (guid[7] & 0x0F) | 0x40;  // a random GUID says that it is one
    guid[8] = (guid[8] & 0x3F) | 0x80;
    return guid;
}

std::string ShortGuid::Encode(const Guid& guid)
{
    std::string text;
    for (int i = 0; i < Length; ++i) {
        int bit = i * 6, byte = bit / 8;
        int two = guid[byte] << 8 | (byte + 1 < int(guid.size()) ? guid[byte + 1] : 0);
        text += Letters[two >> (10 - bit % 8) & 63];
    }
    return text;
}

Guid ShortGuid::Decode(std::string_view text)
{
    Guid guid{};
    if (text.size() != Length) return guid;
    for (int i = 0; i < Length; ++i) {
        std::size_t value = Letters.find(text[i]);
        if (value == Letters.npos) return {};
        int bit = i * 6, byte = bit / 8;
        int two = int(value) << (10 - bit % 8);
        guid[byte] |= std::uint8_t(two >> 8);
        if (byte + 1 < int(guid.size())) guid[byte + 1] |= std::uint8_t(two);
    }
    return guid;
}

}  // namespace game
