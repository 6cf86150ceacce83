#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/backend/calls/Reply.h"

namespace game {

/// Messages as bytes, and back. Numbers outside their enum are refused both ways. Figures that nobody can reach become
/// such that two of them can still be added.
class BackendSerializer {
public:
    /// Throws when the message can't be written.
    static std::string Write(const google::protobuf::MessageLite& message);
    /// Nothing when the bytes are no such message.
    template <class Message>
    static std::optional<Message> Read(std::string_view bytes)
    {
        Message message;
        if (!Parse(message, bytes)) return {};
        return message;
    }

    /// For files: the length comes first.
    static std::string WriteWithLength(const google::protobuf::MessageLite& message);
    /// Takes the message off the front of `bytes`.
    template <class Message>
    static std::optional<Message> ReadWithLength(std::string_view& bytes)
    {
        auto counted = TakeCounted(bytes);
        return counted ? Read<Message>(*counted) : std::nullopt;
    }

private:
    static bool Parse(google::protobuf::Message& message, std::string_view bytes);
    static std::optional<std::string_view> TakeCounted(std::string_view& bytes);
};

}  // namespace game
