#pragma once
#include <functional>
#include <optional>

#include "engine/network/SocketIo.h"
#include "game/social/connection/SocialReply.h"
#include "game/social/connection/SocialSession.h"

namespace game {

class SocialHelper;

/// Base of what handles the events of a connection. A new one comes with each connection.
class BaseModule {
public:
    BaseModule(SocketIo& socket, SocialSession& session) : socket(socket), session(session) {}
    BaseModule(const BaseModule&) = delete;

    /// Of a response; nothing when it is none.
    static std::optional<SocialError> GetError(const SocketIo::Arguments& response);
    static bool IsErrorFree(const SocketIo::Arguments& response);

protected:
    /// Something that the server tells by itself. Gets the first argument, or null.
    void On(const char* event, std::function<void(const SocialJson&)> handle);
    /// The answer to a request. `apply` changes what follows from it, before whoever asked hears of it; it throws when
    /// the answer makes no sense, and the request has failed then.
    void OnReply(const char* event, std::function<void(const SocialJson& payload)> apply,
                 std::function<void(const SocialError&)> refused = {});

    SocialHelper& Owner() const;

    SocketIo& socket;
    SocialSession& session;
};

}  // namespace game
