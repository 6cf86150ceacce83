// Wraps PCRE2 for UTF-8 text: the constructor compiles an expression once, and Fits and Replace
// run it under one shared limit on effort. The width has to be defined before pcre2.h is included.
// Copies of a Pattern share the compiled code, which is freed with the last of them.
#define PCRE2_CODE_UNIT_WIDTH 8
#include "game/social/names/Pattern.h"

#include <pcre2.h>

#include "game/core/logging/LogManager.h"

namespace game {

namespace {

PCRE2_SPTR Bytes(const std::string& text)
{
    return reinterpret_cast<PCRE2_SPTR>(text.data());
}

/// Enough for a name or a message, and nothing that anybody would notice.
pcre2_match_context* Limits()
{
    // Made once and kept for the whole run. A match that exceeds the limit ends with an error, so
    // Fits gives false and Replace an empty text.
    static pcre2_match_context* const limits = [] {
        auto* context = pcre2_match_context_create(nullptr);
        pcre2_set_match_limit(context, 100'000);
        return context;
    }();
    return limits;
}

}  // namespace

Pattern::Pattern(const std::string& expression)
{
    int error = 0;
    PCRE2_SIZE place = 0;
    code =
        std::shared_ptr<void>(pcre2_compile(Bytes(expression), expression.size(), PCRE2_UTF, &error, &place, nullptr),
                              [](void* compiled) { pcre2_code_free(static_cast<pcre2_code*>(compiled)); });
    if (!code) LogManager::Error(LogTags::BadWordController, "A pattern can't be read: {0}", expression);
}

bool Pattern::Fits(const std::string& text) const
{
    if (!code) return false;
    auto* compiled = static_cast<pcre2_code*>(code.get());
    std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> found(
        pcre2_match_data_create_from_pattern(compiled, nullptr), pcre2_match_data_free);
    // No match and errors are negative, and a match gives at least 1 because the match data is
    // sized for this expression.
    return pcre2_match(compiled, Bytes(text), text.size(), 0, 0, found.get(), Limits()) > 0;
}

std::string Pattern::Replace(const std::string& text, const std::string& by) const
{
    if (!code) return text;
    // Room for each byte to be replaced, plus the closing zero that PCRE2 writes: three bytes with
    // "*" need at most 3 * 2 + 1 = 7. The length goes in as the room and comes back without the
    // zero.
    std::string result(text.size() * (by.size() + 1) + 1, '\0');
    PCRE2_SIZE length = result.size();
    int count = pcre2_substitute(static_cast<pcre2_code*>(code.get()), Bytes(text), text.size(), 0,
                                 PCRE2_SUBSTITUTE_GLOBAL | PCRE2_SUBSTITUTE_EXTENDED, nullptr, Limits(), Bytes(by),
                                 by.size(), reinterpret_cast<PCRE2_UCHAR*>(result.data()), &length);
    result.resize(count < 0 ? 0 : length);
    return result;
}

}  // namespace game
