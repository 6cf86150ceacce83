/*
 * Turns raw socket events into calls with JSON values or errors, for the modules built on it. On
 * passes the first argument along as it is. OnReply splits a response into error and payload, lets
 * the module act on it and then hands the result to the session's Requests, which wakes whoever
 * asked.
 */
#include "game/social/connection/BaseModule.h"

#include <stdexcept>

#include "engine/scene/Object.h"
#include "game/core/logging/LogManager.h"
#include "game/social/SocialHelper.h"

namespace game {

namespace {

const SocialJson& At(const SocketIo::Arguments& arguments, std::size_t place)
{
    // Static, since a reference to it is returned. A missing argument thus reads as null instead
    // of going out of range.
    static const SocialJson none;
    return place < arguments.size() ? arguments[place] : none;
}

}  // namespace

std::optional<SocialError> BaseModule::GetError(const SocketIo::Arguments& response)
{
    const SocialJson& error = At(response, 0);
    if (!error.is_object()) return {};
    return SocialError(error);
}

bool BaseModule::IsErrorFree(const SocketIo::Arguments& response)
{
    if (auto error = GetError(response))
        LogManager::Debug(LogTags::BaseModule, "Social Handle Error > No:{0} Message:{1}", error->ErrorNo,
                          error->ErrorMessage);
    // Stricter than GetError: a string in first place is no error object, but the response isn't
    // free of errors either.
    return At(response, 0).is_null();
}

SocialHelper& BaseModule::Owner() const
{
    return *session.GetObject().Get<SocialHelper>();
}

void BaseModule::On(const char* event, std::function<void(const SocialJson&)> handle)
{
    socket.On(event, [handle = std::move(handle)](const SocketIo::Arguments& arguments) { handle(At(arguments, 0)); });
}

void BaseModule::OnReply(const char* event, std::function<void(const SocialJson&)> apply,
                         std::function<void(const SocialError&)> refused)
{
    // The event name is kept as a bare pointer, so it must last as long as the handler; literals
    // such as those in SocialCommands do.
    socket.On(event, [=, session = Ref(session)](const SocketIo::Arguments& arguments) {
        SocialReply reply{.IsAnswered = true, .Payload = At(arguments, 1)};
        // A first argument that is neither null nor an object still makes the reply fail, with a
        // default SocialError.
        if (!IsErrorFree(arguments)) reply.Error = GetError(arguments).value_or(SocialError());
        try {
            if (!reply.Error) {
                if (apply) apply(reply.Payload);
            } else if (refused) {
                refused(*reply.Error);
            }
        } catch (const std::exception& fault) {
            LogManager::Error(LogTags::BaseModule, "{0} makes no sense: {1}", event, fault.what());
            // If apply threw, the reply now counts as failed. If refused threw, the server's own
            // error is kept.
            if (!reply.Error) reply.Error.emplace();
        }
        session->Requests.Answered(event, reply);
    });
}

}  // namespace game
