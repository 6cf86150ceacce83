/*
 * Packs fields into one text and unpacks them again. Each field is encoded as Base64, whose
 * alphabet has no '|', so a field may contain the separator.
 */
#include "game/shop/native/StringHelper.h"

#include "game/core/Base64.h"
#include "game/core/Numbers.h"

namespace game {

namespace {

// Encoded in place of an absent field, which keeps it distinct from an empty one.
constexpr const char* Null = "__null__";

}  // namespace

std::string StringHelper::ToStringRepresentation(const Fields& fields)
{
    std::string message;
    for (const auto& field : fields)
        message += (&field == &fields.front() ? "" : "|") + Base64::Encode(field.value_or(Null));
    return message;
}

std::optional<StringHelper::Fields> StringHelper::ToObjectsFromStringRepresentation(const std::string& message)
{
    Fields fields;
    for (const std::string& part : Split(message, '|')) {
        auto text = Base64::Decode(part);
        // A single undecodable part rejects the whole message.
        if (!text) return {};
        fields.push_back(*text == Null ? std::nullopt : text);
    }
    return fields;
}

ErrorCode StringHelper::ToErrorCodeFromString(const std::string& text)
{
    int number = ParseInt(text);
    // Checked before the cast, so that a number outside the enum's range becomes UnknownError.
    return number >= 0 && number <= int(ErrorCode::BillingNotAvailable) ? ErrorCode(number) : ErrorCode::UnknownError;
}

}  // namespace game
