/*
 * Wraps OpenSSL's block functions, whose lengths need correcting in both directions, and accepts
 * only text that encodes back to itself.
 */
#include "game/core/Base64.h"

#include <openssl/evp.h>

namespace game {

std::string Base64::Encode(const std::string& bytes)
{
    // Five bytes make two groups, so 8 characters, plus one for the zero that EVP_EncodeBlock
    // writes at the end; the resize drops it.
    std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0');
    int length = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                 reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()));
    text.resize(size_t(length));
    return text;
}

std::optional<std::string> Base64::Decode(const std::string& text)
{
    std::string bytes(text.size() / 4 * 3, '\0');
    if (text.size() % 4 != 0) return {};
    int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                 reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
    if (length < 0) return {};
    for (std::size_t end = text.size(); end > 0 && text[end - 1] == '='; --end)
        --length;  // what only fills up the last group
    bytes.resize(std::size_t(std::max(length, 0)));
    // "QR==" decodes to "A", but "A" encodes to "QQ==", so it is refused.
    return Encode(bytes) == text ? std::optional(bytes) : std::nullopt;
}

}  // namespace game
