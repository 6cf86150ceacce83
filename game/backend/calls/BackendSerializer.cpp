/*
 * Turns protobuf messages into bytes and back, with checks on both ways. Writing and parsing share
 * the test for unknown enum numbers; parsing then also limits the figures, so code behind it can
 * add two of them without overflow. For files, a length of four bytes, highest byte first, stands
 * before each message, and `TakeCounted` undoes what `WriteWithLength` puts there.
 */
#include "game/backend/calls/BackendSerializer.h"

#include <algorithm>
#include <stdexcept>

#include "game/core/TextParts.h"

namespace game {

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::MessageLite;

bool IsKnown(const wire::GenericMessage& message)
{
    return wire::MessageTypes_IsValid(message.type()) && wire::ResultCodes_IsValid(message.resultcode());
}

// Looks for the concrete type, since callers pass only the base class. A type that isn't listed
// passes unchecked, so a new message with an enum field needs its own branch. The data inside a
// generic message is just bytes here and is checked when it is read as a message itself.
bool HasKnownNumbers(const MessageLite& message)
{
    if (auto* request = dynamic_cast<const wire::Request*>(&message))
        return std::ranges::all_of(request->messages(), IsKnown);
    if (auto* response = dynamic_cast<const wire::Response*>(&message))
        return wire::ResultCodes_IsValid(response->resultcode()) && std::ranges::all_of(response->messages(), IsKnown);
    if (auto* generic = dynamic_cast<const wire::GenericMessage*>(&message)) return IsKnown(*generic);
    if (auto* status = dynamic_cast<const wire::ClStatusResponseMessage*>(&message))
        return wire::ClStatusType_IsValid(status->status());
    if (auto* join = dynamic_cast<const wire::ClJoinResponseMessage*>(&message))
        return wire::ClJoinStatusType_IsValid(join->status());
    return true;
}

/// Ids, versions and bits aren't counted or added up.
bool IsFigure(const FieldDescriptor& field)
{
    constexpr std::string_view Others[] = {"id", "manager", "version", "command", "filter", "usertype"};
    const std::string name = LowerCase(field.name());
    // Compares the end of the name: `groupid` ends in "id" and keeps its value, however large.
    return !field.is_repeated() && std::ranges::none_of(Others, [&](auto end) { return name.ends_with(end); });
}

void LimitFigures(Message& message)
{
    // Two of the largest, 2^30 - 1 each, make 2^31 - 2, and two of the smallest make exactly
    // -2^31: both still fit into 32 bits.
    constexpr std::int32_t Most = 1 << 30;
    constexpr std::int64_t MostLong = std::int64_t(1) << 47;  // thousands of years in milliseconds
    const google::protobuf::Reflection& values = *message.GetReflection();
    std::vector<const FieldDescriptor*> present;
    // Lists only fields that are set, so limiting never adds one to the message.
    values.ListFields(message, &present);
    for (const FieldDescriptor* field : present) {
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
            if (!field->is_repeated()) LimitFigures(*values.MutableMessage(&message, field));
            for (int i = 0; field->is_repeated() && i < values.FieldSize(message, field); ++i)
                LimitFigures(*values.MutableRepeatedMessage(&message, field, i));
        } else if (!IsFigure(*field)) {
            continue;
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32) {
            values.SetInt32(&message, field, std::clamp(values.GetInt32(message, field), -Most, Most - 1));
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT64) {
            values.SetInt64(&message, field, std::clamp(values.GetInt64(message, field), -MostLong, MostLong));
        }
    }
}

}  // namespace

std::string BackendSerializer::Write(const MessageLite& message)
{
    std::string bytes;
    if (!HasKnownNumbers(message) || !message.SerializeToString(&bytes))
        throw std::invalid_argument("cannot write a " + message.GetTypeName());
    return bytes;
}

bool BackendSerializer::Parse(Message& message, std::string_view bytes)
{
    if (!message.ParseFromArray(bytes.data(), int(bytes.size())) || !HasKnownNumbers(message)) return false;
    LimitFigures(message);
    return true;
}

std::string BackendSerializer::WriteWithLength(const MessageLite& message)
{
    std::string bytes = Write(message), length;
    // The cast keeps the lowest eight bits of each shift: a length of 300 becomes the bytes 0, 0,
    // 1, 44.
    for (int shift = 24; shift >= 0; shift -= 8)
        length += char(bytes.size() >> shift);
    return length + bytes;
}

std::optional<std::string_view> BackendSerializer::TakeCounted(std::string_view& bytes)
{
    if (bytes.size() < 4) return {};
    std::size_t length = 0;
    // Unsigned, or a byte above 127 would be extended with ones and spoil the length.
    for (unsigned char byte : bytes.substr(0, 4))
        length = length << 8 | byte;
    // At least four bytes are there, so the subtraction can't wrap. Of ten bytes six remain: a
    // length of 7 is refused, and `bytes` stays as it was.
    if (length > bytes.size() - 4) return {};
    auto counted = bytes.substr(4, length);
    bytes.remove_prefix(4 + length);
    return counted;
}

}  // namespace game
